import { amountAndFeesFields } from '#core/bridge-builders/device-fields.ts'
import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericBridgeHooks, GenericTransaction } from '#core/model/coin-api.ts'
import type { DeviceReview } from '#core/model/coin-module-descriptor.ts'

/** `tag` is the destination tag, by which exchanges tell their customers apart. */
export type XrpTransaction = GenericTransaction & { tag?: number | null }

export const xrpTransactionModule = createTransactionModule<XrpTransaction>('xrp', {
  amounts: ['fees'],
  others: ['tag'],
  describe: ({ tag }) => (hasTag(tag) ? [`  tag=${tag}`] : []),
})

export const xrpBridgeHooks: GenericBridgeHooks = {
  buildIntentMemo({ tag }: XrpTransaction) {
    const memos = new Map(hasTag(tag) ? [['destinationTag', String(tag)]] : [])
    return { type: 'map', memos }
  },
  describeOptimisticOperation: (_mode, _account, { tag }: XrpTransaction) =>
    hasTag(tag) ? { extra: { memo: String(tag) } } : undefined,
}

export const getDeviceTransactionConfig: DeviceReview = ({ transaction: { tag }, status }) => [
  ...amountAndFeesFields({ status }),
  ...(hasTag(tag) ? [{ type: 'text' as const, label: 'Tag', value: String(tag) }] : []),
]

function hasTag(tag: XrpTransaction['tag']): tag is number {
  return tag !== undefined && tag !== null
}
