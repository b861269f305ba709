import { utf8ToBytes } from '@noble/hashes/utils.js'
import { PreviousTransactionPending } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  type Problems,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus, Stake } from '#core/model/coin-api.ts'
import { isContractPrincipal, isStacksAddress } from '../address.ts'
import {
  StacksAlreadyStaked,
  StacksInvalidNumCycles,
  StacksInvalidPoolAddress,
  StacksMemoTooLong,
  StacksNotStaked,
  StacksPoolRequired,
  StacksStakeInPreparePhase,
} from '../errors.ts'
import { getMemo, STACKS_MEMO_MAX_BYTES, type StacksIntent } from '../intent.ts'
import { fetchRecentPoxInfo } from '../node/ask-indexer.ts'
import {
  isValidNumCycles,
  STACKS_MAX_STAKING_CYCLES,
  STACKS_MIN_STAKING_CYCLES,
} from '../staking/cycles.ts'

export async function validateIntent(
  _context: CoinApiContext,
  intent: StacksIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const stake = balances.find(balance => balance.stake)?.stake
  const isPayment = intent.type === 'send'
  const problems = isPayment
    ? findPaymentProblems(intent)
    : await findStakingProblems(intent, stake)
  return checkIntent(intent, balances, customFees, problems)
}

function findPaymentProblems(intent: StacksIntent): Problems {
  const isLong = utf8ToBytes(getMemo(intent) ?? '').length > STACKS_MEMO_MAX_BYTES
  return {
    recipient: findRecipientError(intent, isStacksAddress(intent.recipient)),
    transaction: isLong ? new StacksMemoTooLong() : undefined,
  }
}

/** A call that the contract refuses costs its fee all the same. */
async function findStakingProblems(
  { type, valAddress = '', data }: StacksIntent,
  stake: Stake | undefined,
): Promise<Problems> {
  if (data?.isStakeChanging) return { transaction: new PreviousTransactionPending() }
  const { current_cycle, next_cycle } = await fetchRecentPoxInfo()
  const isClosed = next_cycle.blocks_until_prepare_phase <= 0
  const transaction = isClosed ? new StacksStakeInPreparePhase() : undefined
  if (type === 'delegate') {
    return {
      valAddress: findPoolProblem(valAddress),
      data: findCyclesProblem(data?.numCycles, 0),
      transaction: stake ? new StacksAlreadyStaked() : transaction,
    }
  }
  if (!stake?.actions.includes(type)) return { transaction: new StacksNotStaked() }
  if (type === 'undelegate') return { transaction }
  const { firstRewardCycle, numCycles } = stake.details ?? {}
  const left = Number(firstRewardCycle) + Number(numCycles) - current_cycle.id - 1
  return { data: findCyclesProblem(data?.numCycles, left), transaction }
}

function findPoolProblem(address: string): Error | undefined {
  if (!address) return new StacksPoolRequired()
  return isContractPrincipal(address) ? undefined : new StacksInvalidPoolAddress()
}

/** What is still to come counts, too. */
function findCyclesProblem(cycles: number | undefined, left: number): Error | undefined {
  const max = STACKS_MAX_STAKING_CYCLES - left
  if (isValidNumCycles(cycles) && cycles <= max) return undefined
  return new StacksInvalidNumCycles(undefined, { min: STACKS_MIN_STAKING_CYCLES, max })
}
