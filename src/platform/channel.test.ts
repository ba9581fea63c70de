/*
 * Checks how a channel's two kinds of listener outlive, or don't, the Vue scope that registered
 * them.
 */
import { expect, test } from 'vitest'
import { effectScope } from 'vue'
import { createChannel } from './channel'

test('a page stops listening when it closes; what it has begun still hears that it is given up', () => {
  const heard: string[] = []
  const channel = createChannel()
  const page = effectScope()
  page.run(() => {
    channel.on(() => heard.push('page'))
    channel.once(() => heard.push('call'))
  })
  page.stop()
  channel.emit()
  // Proves that `once` hears only one value.
  channel.emit()
  expect(heard).toEqual(['call'])
})
