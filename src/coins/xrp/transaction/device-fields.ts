import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'
import { hasTag } from '../transaction.ts'

export const getDeviceTransactionConfig: DeviceReview = ({ transaction: { tag }, status }) => [
  ...amountAndFeesFields({ status }),
  ...(hasTag(tag) ? [{ type: 'text' as const, label: 'Tag', value: String(tag) }] : []),
]
