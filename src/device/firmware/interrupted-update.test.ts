// @vitest-environment jsdom
import { act } from '@testing-library/react'
import { expect, test } from 'vitest'
import { isTransferring, startUnpluggedUpdate } from './unplugged-update.ts'

type IsReached = Parameters<typeof startUnpluggedUpdate>[0]

test.each<[string, IsReached]>([
  ['while the picture is saved', ({ step }) => step === 'CLS'],
  ['at the question for the manager', state => state.allowManagerRequested],
  ["at the firmware's identifier", state => state.displayedOnDevice],
  ['in the first transfer', isTransferring(1)],
  ['in the second transfer', isTransferring(2)],
])('an update whose plug is pulled %s ends well with another try', async (_step, isReached) => {
  const { device, result, readOutcome } = await startUnpluggedUpdate(isReached)
  await expect
    .poll(() => result.current.error?.name)
    .toMatch(/^(DisconnectedDevice|CantOpenDevice)/)
  device.plug()
  act(() => result.current.onRetry())
  await expect.poll(readOutcome).toBe('2.3.0')
})
