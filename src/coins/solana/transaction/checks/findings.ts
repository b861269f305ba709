import { positive } from '#core/generic-bridge/integer-amounts.ts'
import type { Balance, CoinApiContext } from '#core/model/coin-api.ts'
import { getMint, type SolanaIntent } from '../../intent.ts'
import type { SolanaStakeRecord } from '../../staking/stake-records.ts'

/** What one look at an intent works with. The checks fill the two records. */
export type Examination = {
  context: CoinApiContext
  intent: SolanaIntent
  balances: Balance[]
  /** Lamports. */
  fees: bigint
  errors: Record<string, Error>
  warnings: Record<string, Error>
}

const findNative = ({ balances }: Pick<Examination, 'balances'>) =>
  balances.find(({ asset, stake }) => asset.type === 'native' && !stake)

export const getNativeBalance = (examination: Pick<Examination, 'balances'>): bigint =>
  findNative(examination)?.value ?? 0n

export const getNativeSpendable = (examination: Pick<Examination, 'balances'>): bigint =>
  getSpendable(findNative(examination))

export function getTokenSpendable({ balances, intent }: Pick<Examination, 'balances' | 'intent'>) {
  const mint = getMint(intent)
  return getSpendable(balances.find(({ asset }) => asset.assetReference === mint))
}

const getSpendable = ({ value, locked = 0n }: Pick<Balance, 'value' | 'locked'> = { value: 0n }) =>
  positive(value - locked)

export const findStake = (
  { balances }: Pick<Examination, 'balances'>,
  address: string | undefined,
): SolanaStakeRecord | undefined =>
  balances.find(({ stake }) => stake && stake.address === address)?.stake as
    | SolanaStakeRecord
    | undefined
