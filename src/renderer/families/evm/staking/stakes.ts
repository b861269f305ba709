import type { StakingOperation } from '#coins/evm/intent.ts'
import { STAKING_CONFIG, type StakingChain } from '#coins/evm/staking/contracts/staking-config.ts'
import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import type { Account } from '#core/model/account.ts'
import type { StakingDelegation, StakingUnbonding } from '#core/model/staking.ts'
import type { StakingAnalytics } from '#renderer/screens/staking/dialog/staking-flow.ts'
import {
  listDelegations,
  listEarning,
  mayLeave,
  toPosition,
} from '#renderer/screens/staking/fields/delegations.ts'
import type { PositionChoice } from '#renderer/screens/staking/fields/position-select.tsx'

export const getStakingChain = ({ ethereumLikeInfo }: CryptoCurrency): StakingChain | undefined =>
  STAKING_CONFIG[ethereumLikeInfo?.chainId ?? 0]

type Validator = Pick<StakingDelegation, 'validatorAddress' | 'validatorId'>

/** What a transaction takes over from the validator that it is about. */
export function aimAt(
  { currency, freshAddress }: Account,
  mode: StakingOperation,
  { validatorAddress, validatorId }: Partial<Validator>,
): Partial<EvmTransaction> {
  const recipient =
    validatorAddress &&
    getStakingChain(currency)?.contractAddress({ mode, valAddress: validatorAddress })
  return {
    mode,
    recipient: recipient || freshAddress,
    valAddress: validatorAddress,
    valId: validatorId,
  }
}

export function canUndelegate({ currency }: Account, delegation: StakingDelegation): boolean {
  const { status, shares, amount } = delegation
  if (status === 'activating' || amount.isZero()) return false
  const details = { shares: shares && BigInt(shares.toFixed(0)) }
  return getStakingChain(currency)?.canUndelegate?.(details) ?? true
}

export function canRedelegate(account: Account, delegation: StakingDelegation): boolean {
  const { functions, maxRedelegations } = getStakingChain(account.currency) ?? {}
  return !!functions?.redelegate && mayLeave(account, delegation, maxRedelegations)
}

export const listUndelegatable = (account: Account): PositionChoice[] =>
  listDelegations(account)
    .filter(delegation => canUndelegate(account, delegation))
    .map(delegation => toPosition(delegation))

export const listRedelegatable = (account: Account): PositionChoice[] =>
  listEarning(account)
    .filter(delegation => canRedelegate(account, delegation))
    .map(delegation => toPosition(delegation))

export const isWithdrawable = ({ withdrawId, status }: StakingUnbonding): boolean =>
  withdrawId !== undefined && status === 'withdrawable'

/** The fee's errors also stand at the amount. */
export const AMOUNT_FIELDS = ['amount', 'maxFee', 'gasPrice']

export const describeFlow = (
  { currency }: Account,
  action: string,
  closed: string,
): StakingAnalytics => ({
  action,
  currency: currency.id,
  closed,
  result: `${action[0]?.toUpperCase()}${action.slice(1)} EVM`,
})
