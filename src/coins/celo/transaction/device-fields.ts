import { listDeviceFields } from '#coins/evm/transaction/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { CeloMode } from '../account.ts'

const votes: ReadonlySet<CeloMode | undefined> = new Set(['vote', 'revoke', 'activate'])

/** A vote pays nobody: its recipient is the group that it is for. */
export const listCeloDeviceFields: DeviceReview = async review => {
  const { mode, recipient } = review.transaction
  const fields = await listDeviceFields(review)
  return votes.has(mode) && recipient
    ? [{ type: 'text', label: 'Validator group', value: recipient }, ...fields]
    : fields
}
