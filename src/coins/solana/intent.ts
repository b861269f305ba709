import type { Intent, TextMemo } from '#core/model/coin-api.ts'

type SolanaIntentData =
  | { type: 'none' }
  /** From which the address of a new stake account follows. */
  | { type: 'stakeAccountSeed'; value: string }
  /** A whole transaction from an embedded app. */
  | { type: 'buffer'; value: Uint8Array }

export type SolanaIntent = Intent<SolanaIntentData, TextMemo>

export const getStakeAccountSeed = ({ data }: SolanaIntent): string | undefined =>
  data?.type === 'stakeAccountSeed' ? data.value : undefined

export const getRawTransaction = ({ data }: SolanaIntent): Uint8Array | undefined =>
  data?.type === 'buffer' ? data.value : undefined

/** A stake's transactions name the stake account there, sends carry a text. */
export const getMemoValue = ({ memo }: Pick<SolanaIntent, 'memo'>): string | undefined =>
  memo?.type === 'string' && memo.value ? memo.value : undefined

export const getMint = ({ asset }: Pick<SolanaIntent, 'asset'>): string | undefined =>
  asset.type === 'native' ? undefined : asset.assetReference

export const isStakingIntentOrStakeType = ({
  intentType,
  type,
}: Pick<SolanaIntent, 'intentType' | 'type'>): boolean =>
  intentType === 'staking' || type.startsWith('stake.')

export const MAX_MEMO_BYTES = 500

export const isMemoWithinLimit = (memo: string): boolean =>
  new TextEncoder().encode(memo).length <= MAX_MEMO_BYTES
