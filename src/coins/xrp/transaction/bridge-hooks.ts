import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import { hasTag, type XrpTransaction } from '../transaction.ts'

export const xrpBridgeHooks: GenericBridgeHooks = {
  buildIntentMemo({ tag }: XrpTransaction) {
    const memos = new Map(hasTag(tag) ? [['destinationTag', String(tag)]] : [])
    return { type: 'map', memos }
  },
  describeOptimisticOperation: (_mode, _account, { tag }: XrpTransaction) =>
    hasTag(tag) ? { extra: { memo: String(tag) } } : undefined,
}
