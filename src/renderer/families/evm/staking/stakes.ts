import type { StakingOperation } from '#coins/evm/intent.ts'
import { STAKING_CONFIG, type StakingChain } from '#coins/evm/staking/contracts/staking-config.ts'
import type { EvmTransaction } from '#coins/evm/transaction.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import type { Account } from '#core/model/account.ts'
import type { StakingDelegation, StakingUnbonding } from '#core/model/staking.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'
import type { StakingAnalytics } from '#renderer/screens/staking/dialog/staking-flow.ts'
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

/** As lists of validators name them, too. */
export const getValidatorName = ({
  validatorName,
  validatorId,
  validatorAddress,
}: Pick<StakingDelegation, 'validatorName' | 'validatorId' | 'validatorAddress'>): string =>
  validatorName ?? (validatorId ? `Validator ${validatorId}` : validatorAddress)

/** Whom a transaction is about. */
export const nameValidator = ({ valAddress = '', valId }: EvmTransaction): string =>
  getValidatorName({ validatorAddress: valAddress, ...(valId && { validatorId: valId }) })

export const listDelegations = ({ stakingResources }: Account): StakingDelegation[] =>
  stakingResources?.delegations ?? []

export const findDelegation = (
  account: Account,
  validatorAddress: string | undefined,
): StakingDelegation | undefined =>
  listEarning(account).find(delegation => delegation.validatorAddress === validatorAddress)

/** What is about to be staked cannot be moved yet. */
const listEarning = (account: Account): StakingDelegation[] =>
  listDelegations(account).filter(({ status }) => status !== 'activating')

export const toPosition = (
  delegation: StakingDelegation,
  amount = delegation.amount,
): PositionChoice => ({
  id: delegation.validatorAddress,
  name: getValidatorName(delegation),
  amount,
})

export function canUndelegate({ currency }: Account, delegation: StakingDelegation): boolean {
  const { status, shares, amount } = delegation
  if (status === 'activating' || amount.isZero()) return false
  const details = { shares: shares && BigInt(shares.toFixed(0)) }
  return getStakingChain(currency)?.canUndelegate?.(details) ?? true
}

/** Chains limit how many moves may be under way, and what has just arrived has to stay. */
export function canRedelegate(
  { currency, stakingResources }: Account,
  { validatorAddress }: StakingDelegation,
): boolean {
  const { functions, maxRedelegations = Infinity } = getStakingChain(currency) ?? {}
  const now = new Date()
  const underWay = (stakingResources?.redelegations ?? []).filter(
    ({ completionDate }) => completionDate > now,
  )
  return (
    !!functions?.redelegate &&
    underWay.length < maxRedelegations &&
    !underWay.some(({ validatorDstAddress }) => validatorDstAddress === validatorAddress)
  )
}

export const listUndelegatable = (account: Account): PositionChoice[] =>
  listDelegations(account)
    .filter(delegation => canUndelegate(account, delegation))
    .map(delegation => toPosition(delegation))

export const listRedelegatable = (account: Account): PositionChoice[] =>
  listEarning(account)
    .filter(delegation => canRedelegate(account, delegation))
    .map(delegation => toPosition(delegation))

/** A position's amount is what it has earned. The largest comes first. */
export const listRewards = (account: Account): PositionChoice[] =>
  listDelegations(account)
    .filter(({ pendingRewards }) => pendingRewards.gt(0))
    .toSorted((one, other) => other.pendingRewards.comparedTo(one.pendingRewards) ?? 0)
    .map(delegation => toPosition(delegation, delegation.pendingRewards))

export const isWithdrawable = ({ withdrawId, status }: StakingUnbonding): boolean =>
  withdrawId !== undefined && status === 'withdrawable'

/** Until it is known whom the transaction is about there is no fee, which is no mistake. */
export function withoutEarlyErrors(status: TransactionStatus, isChosen: boolean) {
  const errors = Object.entries(status.errors).filter(
    ([, error]) => isChosen || !isErrorNamed(error, 'FeeNotLoaded'),
  )
  return { ...status, errors: Object.fromEntries(errors) }
}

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
