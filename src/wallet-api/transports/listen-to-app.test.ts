// @vitest-environment jsdom
import { expect, test, vi } from 'vitest'
import { listenToApp } from './listen-to-app.ts'

test.each([
  ['keeps up', 0],
  ['handles them so slowly that ever more wait', 1],
])('300 messages a second end an app only if the wallet %s: %i', async (_, silencedTimes) => {
  const frame = document.body.appendChild(document.createElement('iframe'))
  const silenced = vi.fn()
  const stop = listenToApp(frame, { receive: () => {}, silenced })
  const clock = vi.spyOn(performance, 'now')
  for (let second = 1; second < 5; second++) {
    clock.mockReturnValue(second * 1000)
    for (let count = 0; count < 300; count++)
      window.dispatchEvent(new MessageEvent('message', { source: frame.contentWindow, data: '' }))
    if (silencedTimes) continue
    // What the listener posts to itself arrives between the two.
    for (let turn = 0; turn < 2; turn++) await new Promise(resolve => setImmediate(resolve))
  }
  expect(silenced).toHaveBeenCalledTimes(silencedTimes)
  stop()
  clock.mockRestore()
})
