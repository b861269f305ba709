import {
  NotEnoughBalanceBecauseDestinationNotCreated,
  NotEnoughSpendableBalance,
  PreviousTransactionPending,
  WholeBalanceWarning,
} from '#core/errors/coin-errors.ts'
import { positive } from '#core/generic-bridge/integer-amounts.ts'
import {
  checkIntent,
  findRecipientError,
  keepFound,
  type Problems,
  readFunds,
  writeAssetAmount,
} from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus, Stake } from '#core/model/coin-api.ts'
import { ifTold } from '#core/network/if-told.ts'
import { isAddressOf } from '../address.ts'
import { feeSafetyBuffer, readPolkadotConfig } from '../config.ts'
import {
  PolkadotAllFundsWarning,
  PolkadotBondMinimumAmount,
  PolkadotBondMinimumAmountWarning,
  PolkadotNoNominations,
  PolkadotNoUnlockedBalance,
  PolkadotUnauthorizedOperation,
  PolkadotValidatorsRequired,
} from '../errors.ts'
import type { HoldingDetails } from '../history/balances.ts'
import type { PolkadotIntent } from '../intent.ts'
import { readHolding } from '../node/account.ts'
import { getExistentialDeposit, loadRuntime } from '../node/runtime.ts'
import { getStakingRules, readAccount } from '../staking/stakes.ts'
import { findRefusal } from './try-transaction.ts'

type Verdict = { errors: Problems; warnings?: Problems }

type Situation = {
  intent: PolkadotIntent
  stakes: Stake[]
  /** What an account must hold to exist. */
  deposit: bigint
  safetyBuffer: bigint
}

export async function validateIntent(
  context: CoinApiContext,
  intent: PolkadotIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): Promise<IntentStatus> {
  const [runtime, config] = await Promise.all([loadRuntime(context), readPolkadotConfig(context)])
  const situation = {
    intent,
    stakes: balances.flatMap(({ stake }) => stake ?? []),
    deposit: getExistentialDeposit(runtime),
    safetyBuffer: feeSafetyBuffer(config),
  }
  // The amount first: what is wrong may depend on it.
  const usable = withoutKept(balances, countKept(situation, balances, customFees?.value))
  const { amount } = checkIntent(intent, usable, customFees)
  const check = intent.type === 'send' ? checkPayment : checkStake
  const own = await check(context, { ...situation, intent: { ...intent, amount } })
  const { errors, warnings, ...status } = checkIntent(intent, usable, customFees, own.errors)

  const left = readFunds(intent, balances).coins - status.totalSpent
  const isShort = left >= 0n && left < situation.deposit && !intent.useAllAmount
  const minimumAmount = writeAssetAmount(intent.asset, situation.deposit)
  if (isShort && errors.amount?.name === 'NotEnoughBalance') {
    errors.amount = new NotEnoughSpendableBalance(undefined, { minimumAmount })
  }
  const isPayment = intent.type === 'send'
  const isLow = isPayment && situation.stakes.length > 0 && left < situation.safetyBuffer
  const verdict = {
    ...status,
    errors,
    warnings: keepFound({
      ...warnings,
      amount: isLow
        ? new PolkadotAllFundsWarning()
        : isPayment && intent.useAllAmount
          ? new WholeBalanceWarning()
          : warnings.amount,
      ...own.warnings,
    }),
  }
  if (Object.keys(errors).length > 0) return verdict
  // The chain knows more rules than stand here, and in a block each of them costs the fee.
  const refusal = await ifTold(findRefusal(context, { ...intent, amount }))
  return refusal ? { ...verdict, errors: { amount: refusal } } : verdict
}

/**
 * The chain fails a payment that leaves less than the deposit, and keeps the fee. Only who sends
 * everything may end the account, unless something depends on it.
 */
function countKept(
  { intent, deposit, safetyBuffer }: Situation,
  [whole]: Balance[],
  fee = 0n,
): bigint {
  const { type, useAllAmount, keptFees = 0n } = intent
  const { isNeeded, frozen = 0n }: Partial<HoldingDetails> = whole?.details ?? {}
  if (useAllAmount && type === 'send' && !isNeeded) return 0n
  // Who bonds everything keeps some fees already.
  const buffer = useAllAmount && type === 'bond' ? safetyBuffer - keptFees * fee : 0n
  // What is frozen stays, too.
  return positive((buffer > deposit ? buffer : deposit) - frozen)
}

const withoutKept = ([whole, ...others]: Balance[], kept: bigint): Balance[] =>
  whole ? [{ ...whole, locked: (whole.locked ?? 0n) + kept }, ...others] : []

async function checkPayment(
  context: CoinApiContext,
  { intent, deposit }: Situation,
): Promise<Verdict> {
  const { recipient: address, amount, asset } = intent
  const recipient = findRecipientError(intent, isAddressOf(context.currencyId, address))
  if (recipient || amount === 0n || amount >= deposit) return { errors: { recipient } }
  // One that holds only tokens exists without it.
  const { total } = await readHolding(context, address)
  const minimalAmount = writeAssetAmount(asset, deposit)
  return {
    errors: {
      amount:
        total + amount < deposit
          ? new NotEnoughBalanceBecauseDestinationNotCreated(undefined, { minimalAmount })
          : undefined,
    },
  }
}

async function checkStake(
  context: CoinApiContext,
  { intent, stakes }: Situation,
): Promise<Verdict> {
  const { type, amount, asset } = intent
  const { validators, era, isFirstBond } = intent.data
  const known = stakes.find(({ state }) => state === 'active')
  const active = known?.amount ?? 0n
  // Much may have happened since the last sync, above all when an app asks.
  const readLatest = async () => (await readAccount(context, intent.sender)).stake
  const { minimumBond, minimumToNominate } = await getStakingRules(context)
  const describe = (minimum: bigint) => ({ minimumBondAmount: writeAssetAmount(asset, minimum) })
  const tooLittle = (minimum: bigint) => new PolkadotBondMinimumAmount('', describe(minimum))
  const idle = new PolkadotBondMinimumAmountWarning('', describe(minimumToNominate))

  switch (type) {
    case 'bond':
    case 'rebond': {
      const stake = known || isFirstBond ? { active } : await readLatest()
      if (!stake) return { errors: { amount: new PreviousTransactionPending() } }
      const bonded = stake.active + amount
      if (amount > 0n && bonded < minimumBond) return { errors: { amount: tooLittle(minimumBond) } }
      const isIdle = amount > 0n && bonded < minimumToNominate
      return { errors: {}, ...(isIdle && { warnings: { amount: idle } }) }
    }
    case 'unbond': {
      const left = active - amount
      const isTooLittle = left > 0n && left < minimumToNominate
      return { errors: isTooLittle ? { amount: tooLittle(minimumToNominate) } : {} }
    }
    case 'nominate': {
      if (validators.length === 0) {
        return { errors: { validators: new PolkadotValidatorsRequired() } }
      }
      if (active >= minimumToNominate) return { errors: {} }
      const isIdle = ((await readLatest())?.active ?? 0n) < minimumToNominate
      return { errors: isIdle ? { amount: idle } : {} }
    }
    case 'chill': {
      const { nominations } = (await readLatest()) ?? { nominations: [] }
      const isVain = nominations?.length === 0
      return { errors: {}, ...(isVain && { warnings: { amount: new PolkadotNoNominations() } }) }
    }
    case 'withdrawUnbonded': {
      const isReady = stakes.some(({ state }) => state === 'withdrawable')
      // The chain takes the transaction all the same, and the fee.
      return { errors: isReady ? {} : { amount: new PolkadotNoUnlockedBalance() } }
    }
    case 'claimReward': {
      const isComplete = validators.length > 0 && era !== null
      return { errors: isComplete ? {} : { validators: new PolkadotValidatorsRequired() } }
    }
    case 'setController': {
      // A stash that manages its stake itself has nothing to set, and would pay for nothing.
      const { controller } = await readHolding(context, intent.sender)
      const isOther = !!controller && controller !== intent.sender
      return { errors: isOther ? {} : { amount: new PolkadotUnauthorizedOperation() } }
    }
    default:
      return { errors: {} }
  }
}
