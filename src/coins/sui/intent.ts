import type { Fees, Intent } from '#core/model/coin-api.ts'

/** Names the stake that is to be taken back. */
export type StakeData = { type: 'stakedSui'; id: string }
export type SuiIntent = Intent<{ type: string } | StakeData>

export const getStakedSuiId = ({ data }: Pick<SuiIntent, 'data'>): string =>
  data && 'id' in data ? data.id : ''

export const isToken = ({ asset }: Pick<SuiIntent, 'asset'>): boolean => asset.type !== 'native'

/** The most that the transaction may cost, as the estimate found it. */
export const getGasBudget = (fees: Fees | undefined): bigint | undefined => {
  const { gasBudget } = fees?.parameters ?? {}
  return typeof gasBudget === 'bigint' ? gasBudget : undefined
}
