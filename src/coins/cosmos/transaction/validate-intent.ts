import { utf8ToBytes } from '@noble/hashes/utils.js'
import { ClaimRewardsFeesWarning, ValAddressRequired } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  findStakedAmount,
  keepFound,
  type Problems,
  readFunds,
} from '#core/generic-bridge/intent-status.ts'
import type {
  Balance,
  CoinApiContext,
  Fees,
  Intent,
  IntentStatus,
  Stake,
} from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { isCosmosAddress, isValidatorAddress } from '../address.ts'
import {
  CosmosMemoTooLong,
  CosmosRedelegationInProgress,
  CosmosTooManyRedelegations,
  CosmosTooManyUnbondings,
  NotEnoughDelegationBalance,
  RecommendUndelegation,
  RedelegateDstValAddressRequired,
} from '../errors.ts'
import { getMemoLimit, getStakingLimits } from '../node/limits.ts'
import { tryTransaction } from './try-transaction.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const stakes = balances.flatMap(({ stake }) => stake ?? [])
  const problems =
    intent.type === 'send'
      ? {
          recipient: findRecipientError(
            intent,
            isCosmosAddress(intent.recipient, context.currencyId),
          ),
        }
      : await findStakingProblems(context, intent, balances, stakes)
  const status = checkIntent(intent, balances, customFees, {
    ...problems,
    transaction: await findMemoProblem(context, intent),
  })
  const left = readFunds(intent, balances).coins - status.totalSpent
  const warnings = {
    ...status.warnings,
    ...findClaimWarning(intent, stakes, status.estimatedFees),
    ...(left < status.estimatedFees && findWarningOfStakes(intent, stakes)),
  }
  if (Object.keys(status.errors).length > 0) return { ...status, warnings }
  // A node knows more rules than stand here, and in a block each of them costs the fee.
  const trial = tryTransaction(context, { ...intent, amount: status.amount })
  const attempt = await ifTold(trial)
  const errors = keepFound({
    amount: attempt && 'refusal' in attempt ? attempt.refusal : undefined,
  })
  return { ...status, warnings, errors }
}

async function findStakingProblems(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  stakes: Stake[],
): Promise<Problems> {
  const { type, amount, useAllAmount, valAddress = '', dstValAddress = '' } = intent
  const isValidator = (address: string) => isValidatorAddress(address, context.currencyId)
  if (!isValidator(valAddress)) return { valAddress: new ValAddressRequired() }

  const isLeaving = type === 'undelegate' || type === 'redelegate'
  const isTooMuch = isLeaving && !useAllAmount && amount > findStakedAmount(intent, balances)
  const shared = { amount: isTooMuch ? new NotEnoughDelegationBalance() : undefined }
  if (!isLeaving) return shared

  const limits = await ifTold(getStakingLimits(context))
  const most = limits?.mostEntries ?? Infinity
  if (type === 'undelegate') {
    const leaving = stakes.filter(
      ({ state, delegate }) => state === 'deactivating' && delegate === valAddress,
    )
    const isFull = leaving.length >= most
    return { ...shared, unbonding: isFull ? new CosmosTooManyUnbondings('', { most }) : undefined }
  }
  const moves = stakes.filter(({ state }) => state === 'moving')
  const hasArrived = moves.some(({ delegate }) => delegate === valAddress)
  const same = moves.filter(
    ({ delegate, details }) => delegate === dstValAddress && details?.source === valAddress,
  )
  const isTarget = isValidator(dstValAddress) && dstValAddress !== valAddress
  return {
    ...shared,
    dstValAddress: isTarget ? undefined : new RedelegateDstValAddressRequired(),
    redelegation: hasArrived
      ? new CosmosRedelegationInProgress()
      : same.length >= most
        ? new CosmosTooManyRedelegations('', { most })
        : undefined,
  }
}

async function findMemoProblem(
  context: CoinApiContext,
  { memo }: Intent,
): Promise<Error | undefined> {
  if (!memo?.value) return undefined
  const most = (await ifTold(getMemoLimit(context))) ?? Infinity
  return utf8ToBytes(memo.value).length > most ? new CosmosMemoTooLong('', { most }) : undefined
}

/** Whoever sends the last coins cannot pay for taking a stake back. Staking them is warned of elsewhere. */
const findWarningOfStakes = ({ type }: Intent, stakes: Stake[]): Record<string, Error> =>
  type === 'send' && stakes.some(({ state }) => state === 'active')
    ? { amount: new RecommendUndelegation() }
    : {}

/** Of rewards in other coins, nobody here knows the worth. */
function findClaimWarning(
  { type, valAddress }: Intent,
  stakes: Stake[],
  fee: bigint,
): Record<string, Error> {
  const reward = stakes.find(({ state, delegate }) => state === 'reward' && delegate === valAddress)
  const isClaim = type === 'claimReward' || type === 'compoundReward'
  const isLoss = isClaim && !!reward && !reward.details?.hasOthers && fee > reward.amount
  return isLoss ? { claimReward: new ClaimRewardsFeesWarning() } : {}
}
