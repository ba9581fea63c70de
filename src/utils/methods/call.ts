/*
 * Dials a number; a failure is logged and shown as a toast, not thrown.
 */
import { dial } from '@/platform/dial'
import { toast } from '@/platform/feedback'

export async function callNumber(number: string) {
  try {
    await dial(number)
  } catch (error) {
    console.warn('call', error)
    toast({ title: '联系失败', duration: 2000 })
  }
}
