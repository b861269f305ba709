import type { Intent } from '#core/model/coin-api.ts'
import type { TonComment } from './transaction.ts'

/** Names the contract that holds the owner's jettons. */
export type JettonData = { type: 'jetton'; wallet?: string }
export type TonIntent = Intent<
  { type: 'none' } | JettonData,
  { type: 'none' } | ({ type: 'comment' } & TonComment)
>

export const isJetton = ({ asset }: Pick<TonIntent, 'asset'>): boolean => asset.type !== 'native'

export const getComment = ({ memo }: Pick<TonIntent, 'memo'>): TonComment | undefined =>
  memo?.type === 'comment' ? memo : undefined
