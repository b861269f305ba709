import { expect, it } from 'vitest'
import { findNeighbour } from './wallet-sync-flows.ts'

it.each([
  ['Activation', 'CreateOrSynchronize', 1, 'DeviceAction'],
  ['ManageInstances', 'AutoRemoveInstance', 1, 'AutoRemoveInstance'],
  ['Synchronize', 'PinCodeError', 1, 'SynchronizeMode'],
  ['Synchronize', 'PinCode', -1, 'SynchronizeWithQRCode'],
  ['ManageBackup', 'DeleteBackup', -1, 'DeleteBackup'],
] as const)('%s: from %s by %i to %s', (flow, step, distance, expected) => {
  expect(findNeighbour(flow, step, distance)).toBe(expected)
})
