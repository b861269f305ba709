import { utf8ToBytes } from '@noble/hashes/utils.js'
import { StakeBelowMinimum } from '#core/errors/coin-errors.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import {
  checkIntent,
  findRecipientError,
  type Problems,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { isTronAddress } from '../address.ts'
import {
  TronMemoTooLong,
  TronMemoWithToken,
  TronNoReward,
  TronNotEnoughVotes,
  TronNothingToWithdraw,
  TronRewardClaimedToday,
  TronTokenRefused,
  TronTooManyVotes,
  TronVotesRequired,
} from '../errors.ts'
import { getMemo, isContractToken, ONE_TRX_IN_SUN, type TronIntent } from '../intent.ts'
import { fetchAccount, fetchDelegatedAmount, fetchReward } from '../node/accounts.ts'
import { computeFreezeState } from '../staking/freeze-state.ts'
import { tryTransfer } from './try-transfer.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: TronIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const resource = getResource(intent)
  // Each stake brings one of the two, and is taken back from there.
  const ownBalances = [
    ...balances.filter(({ stake }) => !stake || stake.details?.resource === resource),
    ...(await listLentStakes(context, intent)),
  ]
  const problems = await findProblems(context, intent, ownBalances)
  const status = checkIntent(intent, ownBalances, customFees, problems)
  if (!isErrorNamed(status.errors.amount, 'NotEnoughParentBalanceForFees')) return status
  // Somebody else may lend what such a payment burns, so this must not hide what is wrong beside it.
  const { errors } = checkIntent(intent, ownBalances, { ...customFees, value: 0n }, problems)
  return { ...status, errors: { ...errors, gasLimit: status.errors.amount } }
}

const getResource = ({ data }: TronIntent): string => data?.resource ?? 'BANDWIDTH'

/** What others use of the account's stake. */
async function listLentStakes(context: CoinApiContext, intent: TronIntent): Promise<Balance[]> {
  const { type, sender, recipient, asset } = intent
  if (type !== 'unDelegateResource' || !isTronAddress(recipient)) return []
  const resource = getResource(intent)
  const amount = await fetchDelegatedAmount(context, sender, recipient, resource)
  const stake = { uid: recipient, address: sender, state: 'active', asset, amount, actions: [type] }
  return [{ value: amount, asset, stake }]
}

function findProblems(
  context: CoinApiContext,
  intent: TronIntent,
  balances: Balance[],
): Problems | Promise<Problems> {
  switch (intent.type) {
    case 'send':
      return findPaymentProblems(context, intent, balances)
    case 'freeze':
      return { amount: findStakeProblem(intent) }
    case 'vote':
      return findVoteProblems(context, intent)
    case 'claimReward':
      return findRewardProblems(context, intent)
    case 'withdrawExpireUnfreeze':
    case 'legacyUnfreeze':
      return findWithdrawalProblems(context, intent)
    case 'unDelegateResource':
      return { recipient: findRecipientError(intent, isTronAddress(intent.recipient)) }
    default:
      return {}
  }
}

async function findPaymentProblems(
  context: CoinApiContext,
  intent: TronIntent,
  balances: Balance[],
): Promise<Problems> {
  const recipient = findRecipientError(intent, isTronAddress(intent.recipient))
  const { amount } = intent
  const isPossible = !recipient && amount > 0n && amount <= readFunds(intent, balances).held
  return {
    recipient,
    transaction: findMemoProblem(intent),
    amount:
      isPossible && isContractToken(intent) ? await findTokenProblem(context, intent) : undefined,
  }
}

/** In bytes: the device reads the whole field at once. */
const LONGEST_MEMO = 247

function findMemoProblem(intent: TronIntent): Error | undefined {
  const memo = getMemo(intent)
  if (memo && isContractToken(intent)) return new TronMemoWithToken()
  return utf8ToBytes(memo).length > LONGEST_MEMO ? new TronMemoTooLong() : undefined
}

/** Such a payment costs its fee on the chain, too. */
async function findTokenProblem(
  context: CoinApiContext,
  { sender, recipient, amount, asset }: TronIntent,
): Promise<Error | undefined> {
  const transfer = { sender, recipient, amount, contract: asset.assetReference ?? '' }
  try {
    const trial = await tryTransfer(context, transfer)
    return 'refusal' in trial
      ? new TronTokenRefused(undefined, { reason: trial.refusal })
      : undefined
  } catch (error) {
    context.logger('tron', 'nobody has tried the transfer', { err: error })
    return undefined
  }
}

function findStakeProblem({ amount, asset }: TronIntent): Error | undefined {
  if (amount === 0n || amount >= ONE_TRX_IN_SUN) return undefined
  const minimumAmount = writeAssetAmount(asset, ONE_TRX_IN_SUN)
  return new StakeBelowMinimum(undefined, { minimumAmount })
}

const MOST_VOTES = 5

async function findVoteProblems(
  context: CoinApiContext,
  { sender, data }: TronIntent,
): Promise<Problems> {
  const votes = data?.votes ?? []
  if (votes.length === 0) return { votes: new TronVotesRequired() }
  if (votes.length > MOST_VOTES) return { votes: new TronTooManyVotes() }
  const { tronPower } = computeFreezeState((await fetchAccount(context, sender)) ?? {})
  const count = votes.reduce((sum, { voteCount }) => sum + voteCount, 0)
  return { votes: count > tronPower ? new TronNotEnoughVotes(undefined, { tronPower }) : undefined }
}

const DAY = 24 * 3_600_000

async function findRewardProblems(
  context: CoinApiContext,
  { sender }: TronIntent,
): Promise<Problems> {
  const [account, reward] = await Promise.all([
    fetchAccount(context, sender),
    fetchReward(context, sender),
  ])
  if (reward === 0n) return { amount: new TronNoReward() }
  const isClaimed = Date.now() - (account?.latest_withdraw_time ?? 0) < DAY
  return { amount: isClaimed ? new TronRewardClaimedToday() : undefined }
}

async function findWithdrawalProblems(
  context: CoinApiContext,
  intent: TronIntent,
): Promise<Problems> {
  const account = (await fetchAccount(context, intent.sender)) ?? {}
  const { unFrozen, legacyFrozen, legacyDelegated } = computeFreezeState(account)
  const side = getResource(intent) === 'ENERGY' ? 'energy' : 'bandwidth'
  if (intent.type === 'legacyUnfreeze' && intent.recipient) {
    // Nobody could stake so after 2023: all of it is free by now.
    return { amount: legacyDelegated[side] ? undefined : new TronNothingToWithdraw() }
  }
  const times =
    intent.type === 'legacyUnfreeze'
      ? [legacyFrozen[side]?.expiredAt]
      : [...unFrozen.bandwidth, ...unFrozen.energy].map(({ expireTime }) => expireTime)
  const isFree = times.some(time => time && time.getTime() <= Date.now())
  return { amount: isFree ? undefined : new TronNothingToWithdraw() }
}
