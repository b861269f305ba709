// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { isRestarting, startUnpluggedUpdate } from './unplugged-update.ts'

test.each([1, 2])('an update goes on by itself after a long restart %i', async restart => {
  const { device, result, readOutcome } = await startUnpluggedUpdate(isRestarting(restart))
  // Longer than a session waits for its device.
  await delay(7000)
  expect(result.current.error).toBe(null)
  device.plug()
  await expect.poll(readOutcome).toBe('2.3.0')

  // Another try finds nothing to do, and forgets nothing.
  const { connection } = device.describe()
  act(() => result.current.onRetry())
  await expect.poll(readOutcome).toBe('2.3.0')
  expect(device.describe().connection).toBe(connection)
})
