import { AlreadyDone } from '#core/errors/coin-errors.ts'
import {
  checkIntent,
  findRecipientError,
  findStakedAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, Intent, IntentStatus } from '#core/model/coin-api.ts'
import { isAccountAddress, isTezosAddress } from '../address.ts'
import { TezosFeeTooLow, TezosNotEnoughStaked } from '../errors.ts'
import { isDelegation, isFinalizable } from '../staking/stakes.ts'
import { getWholeFee } from './estimate-fees.ts'
import { explainRefusal, LEAST } from './find-problem.ts'
import { type Attempt, tryIntent } from './try-intent.ts'

export async function validateIntent(
  context: CoinApiContext,
  intent: Intent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const status = checkIntent(intent, withKeptRest(balances), customFees, {
    recipient: findProblemOfRecipient(intent),
    amount: findProblemOfUnstake(intent, balances) ?? findLack(intent, balances),
  })
  if (Object.keys(status.errors).length > 0) return status
  // A node knows more rules than stand here, and in a block each of them costs the fee.
  const meant = { ...intent, amount: status.amount }
  const attempt = await tryIntent(context, meant)
  if ('refusal' in attempt)
    return { ...status, errors: explainRefusal(attempt.refusal, intent.type) }
  return { ...status, errors: await findProblemOfFee(context, meant, attempt, customFees) }
}

function findProblemOfRecipient(intent: Intent): Error | undefined {
  const { type, recipient } = intent
  if (type === 'send') return findRecipientError(intent, isTezosAddress(recipient))
  return type === 'delegate' ? findRecipientError(intent, isAccountAddress(recipient)) : undefined
}

/** The chain takes what there is, and says nothing. */
function findProblemOfUnstake(intent: Intent, balances: Balance[]): Error | undefined {
  const isTooMuch = intent.type === 'unstake' && intent.amount > findStakedAmount(intent, balances)
  return isTooMuch ? new TezosNotEnoughStaked() : undefined
}

/** What ends or comes back must be there. The chain would take the fee all the same. */
function findLack({ type }: Intent, balances: Balance[]): Error | undefined {
  const isNeeded = { undelegate: isDelegation, finalize_unstake: isFinalizable }[type]
  const isThere = !isNeeded || balances.some(({ stake }) => stake && isNeeded(stake))
  // Without an answer, the indexer's list of what comes back is empty, though coins are locked.
  const told = balances.reduce((sum, { stake, value }) => (stake ? sum + value : sum), 0n)
  return isThere || told < (balances[0]?.locked ?? 0n) ? undefined : new AlreadyDone()
}

/** Who delegates keeps a little, whatever leaves the account. */
function withKeptRest(balances: Balance[]): Balance[] {
  const [first, ...others] = balances
  if (!first || !others.some(({ stake }) => stake && isDelegation(stake))) return balances
  return [{ ...first, locked: (first.locked ?? 0n) + LEAST }, ...others]
}

/** One that the user has chosen, or an embedded app. */
async function findProblemOfFee(
  context: CoinApiContext,
  { sender }: Intent,
  attempt: Attempt,
  fees: Fees | undefined,
): Promise<Record<string, Error>> {
  const { storageLimit } = fees?.parameters ?? {}
  if (!fees || !('limits' in attempt)) return {}
  const { step, signer, limits } = attempt
  const isEnough = typeof storageLimit === 'bigint' && storageLimit >= limits.storageLimit
  if (isEnough) return {}
  const least = await getWholeFee(context, sender, step, signer, limits)
  return fees.value < least ? { fees: new TezosFeeTooLow() } : {}
}
