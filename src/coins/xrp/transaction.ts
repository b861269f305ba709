import { createTransactionModule } from '#core/bridge-builders/transaction-module.ts'
import type { GenericTransaction } from '#core/model/coin-api.ts'

/** `tag` is the destination tag, by which exchanges tell their customers apart. */
export type XrpTransaction = GenericTransaction & { tag?: number | null }

export const xrpTransactionModule = createTransactionModule<XrpTransaction>('xrp', {
  amounts: ['fees'],
  others: ['tag'],
  describe: ({ tag }) => (hasTag(tag) ? [`  tag=${tag}`] : []),
})

export function hasTag(tag: XrpTransaction['tag']): tag is number {
  return tag !== undefined && tag !== null
}
