import {
  AmountRequired,
  FeeNotLoaded,
  FeeTooHigh,
  NotEnoughBalance,
  NotEnoughGas,
  NotEnoughParentBalanceForFees,
} from '#core/errors/coin-errors.ts'
import { findRecipientError, keepFound } from '#core/generic-bridge/intent-status.ts'
import type { Balance, CoinApiContext, Fees, IntentStatus } from '#core/model/coin-api.ts'
import { isSuiAddress } from '../address.ts'
import { MINIMUM_STAKE, STAKING_GAS } from '../amounts.ts'
import {
  SuiLowBalanceAfterStake,
  SuiStakeBelowMinimum,
  SuiStakedObjectNotFound,
  SuiUnstakeAboveStaked,
  SuiUnstakeBelowMinimum,
  SuiUnstakeRemainderBelowMinimum,
} from '../errors.ts'
import { getGasBudget, getStakedSuiId, isToken, type SuiIntent } from '../intent.ts'
import { toLowerHexAddress } from '../node/type-tags.ts'

const LARGEST_AMOUNT = 2n ** 64n - 1n

type Found = Record<string, Error | undefined>
type Account = { spendable: bigint; funds: bigint; held: bigint; staked: bigint | undefined }

export function validateIntent(
  _context: CoinApiContext,
  intent: SuiIntent,
  balances: Balance[],
  { customFees }: { customFees?: Fees } = {},
): IntentStatus {
  const account = readAccount(intent, balances)
  const estimatedFees = max(getGasBudget(customFees) ?? 0n, customFees?.value ?? 0n)
  const gas = estimatedFees || (intent.mode === 'delegate' ? STAKING_GAS : 0n)
  const amount = chooseAmount(intent, account, gas)
  const totalSpent = isToken(intent) ? amount : amount + gas

  const found: Found =
    intent.mode === 'undelegate'
      ? { amount: findUnstakeError(intent, amount, account, gas) }
      : {
          recipient: findAddressError(intent),
          amount: findAmountError(intent, amount, account, gas),
        }
  if (!customFees) found.fees = new FeeNotLoaded()
  return {
    errors: keepFound(found),
    warnings: keepFound(findWarnings(intent, amount, account, gas)),
    estimatedFees: gas,
    amount,
    totalSpent,
  }
}

function readAccount(intent: SuiIntent, balances: Balance[]): Account {
  const coins = balances.find(({ asset, stake }) => asset.type === 'native' && !stake)
  const spendable = coins?.value ?? 0n
  const token = balances.find(({ asset }) => asset.assetReference === intent.asset.assetReference)
  const stake = balances.find(({ stake }) => stake?.uid === getStakedSuiId(intent))
  return {
    spendable,
    funds: BigInt(String(coins?.details?.fundsInAddressBalance ?? 0)),
    held: isToken(intent) ? (token?.value ?? 0n) : spendable,
    staked: stake?.value,
  }
}

function chooseAmount(intent: SuiIntent, account: Account, gas: bigint): bigint {
  const { mode, amount, useAllAmount } = intent
  if (!useAllAmount) return amount > LARGEST_AMOUNT ? LARGEST_AMOUNT : amount
  if (mode === 'undelegate') return account.staked ?? 0n
  if (isToken(intent)) return account.held
  if (mode === 'delegate') {
    // Enough stays to take the stake back one day.
    const most = account.spendable - gas - STAKING_GAS
    return most < MINIMUM_STAKE ? 0n : most
  }
  const cap = addressBalanceCap(account, gas)
  const rest = account.spendable - gas
  return max(0n, cap !== undefined && cap < rest ? cap : rest)
}

/** When the coin objects cannot pay the gas, the funds outside them do, and pay all else as well. */
export function addressBalanceCap(
  { spendable, funds }: Pick<Account, 'spendable' | 'funds'>,
  gas: bigint,
): bigint | undefined {
  return spendable - funds >= gas ? undefined : funds - gas
}

function findAmountError(intent: SuiIntent, amount: bigint, account: Account, gas: bigint) {
  const { mode, useAllAmount } = intent
  if (isToken(intent)) {
    if (gas > account.spendable) return new NotEnoughParentBalanceForFees()
    if (amount === 0n) return useAllAmount ? new NotEnoughBalance() : new AmountRequired()
    return amount > account.held ? new NotEnoughBalance() : undefined
  }
  if (amount === 0n) return useAllAmount ? new NotEnoughBalance() : new AmountRequired()
  if (mode === 'delegate' && amount < MINIMUM_STAKE) return new SuiStakeBelowMinimum()
  const cap = addressBalanceCap(account, gas)
  const isTooMuch = amount + gas > account.spendable || (cap !== undefined && amount > cap)
  return isTooMuch ? new NotEnoughBalance() : undefined
}

function findUnstakeError(
  { useAllAmount }: SuiIntent,
  amount: bigint,
  { staked, spendable }: Account,
  gas: bigint,
) {
  if (gas > spendable) return new NotEnoughGas()
  if (staked === undefined) return new SuiStakedObjectNotFound()
  if (useAllAmount) return undefined
  if (amount === 0n) return new AmountRequired()
  if (amount > staked) return new SuiUnstakeAboveStaked()
  if (amount < MINIMUM_STAKE) return new SuiUnstakeBelowMinimum()
  const rest = staked - amount
  return rest > 0n && rest < MINIMUM_STAKE ? new SuiUnstakeRemainderBelowMinimum() : undefined
}

function findAddressError(intent: SuiIntent): Error | undefined {
  const { sender, recipient } = intent
  const addresses = {
    sender: toLowerHexAddress(sender),
    recipient: recipient && toLowerHexAddress(recipient),
  }
  return findRecipientError({ ...intent, ...addresses }, isSuiAddress(recipient))
}

function findWarnings(intent: SuiIntent, amount: bigint, account: Account, gas: bigint): Found {
  // To take the stake back costs as much gas as to stake.
  const rest = account.spendable - amount - gas
  const leavesTooLittle = intent.mode === 'delegate' && amount > 0n && rest < STAKING_GAS
  return {
    feeTooHigh:
      amount > 0n && !isToken(intent) && gas * 10n > amount ? new FeeTooHigh() : undefined,
    amount: leavesTooLittle ? new SuiLowBalanceAfterStake() : undefined,
  }
}

const max = (one: bigint, other: bigint): bigint => (one > other ? one : other)
