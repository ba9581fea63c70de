/*
 * Checks that both reply forms give the same steps, and absent records an empty list.
 */
import { expect, test } from 'vitest'
import { trackingSteps } from './tracking'

test('the steps of a package are read from both forms', () => {
  // An empty step falls back on status_text, a missing date_time on create_time.
  const records = [
    { step: '派送中', status_text: '运输', date_time: '09:00', create_time: '08:00' },
    { step: '', status_text: '已揽收', create_time: '08:00' },
  ]
  const steps = [
    { title: '派送中', content: '09:00' },
    { title: '已揽收', content: '08:00' },
  ]
  expect([records, { data: records }, {}, null, undefined].map(trackingSteps)).toEqual([steps, steps, [], [], []])
})
