import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceTransactionField } from '#core/model/coin-module-descriptor.ts'
import type { BitcoinTransactionStatus } from '../transaction.ts'

/** What the device shows before it signs. */
export function listDeviceReviewFields({
  status,
}: {
  status: BitcoinTransactionStatus
}): DeviceTransactionField[] {
  const { opReturnData } = status
  const fields = amountAndFeesFields({ status })
  return opReturnData
    ? [...fields, { type: 'text', label: 'OP_RETURN', value: opReturnData }]
    : fields
}
