import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import type { SuiTransaction } from '../transaction.ts'

/** As the device app calls them; unverified. */
const names = { send: 'Transfer', delegate: 'Stake', undelegate: 'Unstake' }

export const getDeviceTransactionConfig: DeviceReview = ({ transaction, status }) => {
  const { mode = 'send', recipient }: SuiTransaction = transaction
  return [
    { type: 'text', label: 'Type', value: names[mode] },
    ...(mode === 'delegate'
      ? [{ type: 'text', label: 'Validator', value: recipient } as const]
      : []),
    ...amountAndFeesFields({ status }),
  ]
}
