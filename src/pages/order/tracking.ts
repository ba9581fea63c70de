import type { TrackingReply } from '@/api/order-shipping'

export interface TrackingStep {
  title: string
  content: string
}

/** The steps in the server's order, from either form in which it sends them. */
export function trackingSteps(express: TrackingReply['express']): TrackingStep[] {
  const records = Array.isArray(express) ? express : express?.data
  return (records ?? []).map(({ step, status_text, date_time, create_time }) => ({
    title: step || status_text || '',
    content: date_time || create_time || '',
  }))
}
