import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { getErrorLocale } from '#core/display/error-locale.ts'
import {
  AmountRequired,
  FeeNotLoaded,
  FeeTooHigh,
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  NotEnoughBalance,
  NotEnoughGas,
  NotEnoughParentBalanceForFees,
  NothingLeftForFees,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import type { Asset, Balance, Fees, Intent, IntentStatus, Stake } from '#core/model/coin-api.ts'
import { positive } from './integer-amounts.ts'
import { getAssetKey } from './reading/chain-balances.ts'

// What the `validateIntent` of most chains has in common.

type AnyIntent = Pick<Intent, 'sender' | 'recipient' | 'amount' | 'asset' | 'sequence'>

/** By the name of the field. Where all is well, there may be nothing. */
export type Problems = Record<string, Error | undefined>

/**
 * The whole verdict on an intent whose `amountUse` says what becomes of its amount. `problems` are
 * what only the family can find, by the name of the field; they come before those that are found here.
 */
export function checkIntent(
  intent: Intent,
  balances: Balance[],
  fees: Fees | undefined,
  problems: Problems = {},
): IntentStatus {
  const { amountUse = 'spent', asset, keptFees = 0n } = intent
  const fee = fees?.value ?? 0n
  const feeAsset = fees?.asset ?? COIN
  const isSpent = amountUse === 'spent'
  const isFeeFromAmount = isSpent && isPaidIn({ asset: feeAsset }, asset)
  const { held } = readFunds(intent, balances)
  const most = isSpent ? held - (isFeeFromAmount ? fee : 0n) : findStakedAmount(intent, balances)
  const amount = chooseAmount(intent, isFeeFromAmount ? most - fee * keptFees : most)
  const isFeeHigh = isFeeFromAmount && amount > 0n && 10n * fee > amount
  const isLockedIn = isFeeFromAmount && keptFees > 0n && amount > 0n && most - amount < fee
  const found: Problems = {
    amount:
      findFeeProblem(intent, balances, fee, feeAsset) ?? findAmountProblem(intent, amount, most),
    fees: fees ? undefined : new FeeNotLoaded(),
  }
  const costs = isFeeFromAmount || (!isSpent && feeAsset.type === 'native') ? fee : 0n
  return {
    errors: keepFound({ ...found, ...keepFound(problems) }),
    warnings: keepFound({
      feeTooHigh: isFeeHigh ? new FeeTooHigh() : undefined,
      amount: isLockedIn ? new NothingLeftForFees() : undefined,
    }),
    estimatedFees: fee,
    amount,
    totalSpent: isSpent ? amount + costs : costs,
  }
}

function chooseAmount({ amountUse, useAllAmount, amount }: Intent, most: bigint): bigint {
  if (amountUse === 'none') return 0n
  return useAllAmount ? positive(most) : amount
}

function findFeeProblem(
  { asset, amountUse = 'spent' }: Intent,
  balances: Balance[],
  fee: bigint,
  feeAsset: Asset,
) {
  if (fee <= readFunds({ asset: feeAsset }, balances).held) return undefined
  if (feeAsset.type !== 'native') return new NotEnoughBalance()
  // A smaller amount would change nothing.
  if (amountUse !== 'spent') return new NotEnoughGas()
  return asset.type === 'native' ? new NotEnoughBalance() : new NotEnoughParentBalanceForFees()
}

function findAmountProblem(intent: Intent, amount: bigint, most: bigint): Error | undefined {
  const { amountUse, useAllAmount } = intent
  if (amountUse === 'none' || isCancellation({ ...intent, amount })) return undefined
  if (amount <= 0n) return useAllAmount ? new NotEnoughBalance() : new AmountRequired()
  return amount > most ? new NotEnoughBalance() : undefined
}

/** What the account can pay with: the coin, and the intent's own asset. What is locked is left out. */
export function readFunds(
  { asset }: Pick<Intent, 'asset'>,
  balances: Balance[],
): { coins: bigint; held: bigint } {
  const read = (wanted: Asset) => {
    const isWanted = (one: Balance) => !one.stake && isPaidIn(one, wanted)
    const { value = 0n, locked = 0n } = balances.find(isWanted) ?? {}
    return positive(value - locked)
  }
  return { coins: read(COIN), held: read(asset) }
}

const COIN: Asset = { type: 'native' }

/** Fees are paid in the coin unless they name another asset. */
export function isPaidIn({ asset: payer = COIN }: Pick<Fees, 'asset'>, asset: Asset): boolean {
  return payer.type === 'native' || asset.type === 'native'
    ? payer.type === asset.type
    : getAssetKey(payer) === getAssetKey(asset)
}

/**
 * As much as there is to take back or to move: what the balances list as stakes with this mode among
 * their `actions`, at the validator that the intent names.
 */
export function findStakedAmount(
  { type, valAddress, valId, withdrawId }: Intent,
  balances: Balance[],
): bigint {
  const isMeant = ({ delegate, actions, details = {} }: Stake) =>
    actions.includes(type) &&
    (!valAddress || delegate === valAddress) &&
    (!valId || String(details.validatorId) === valId) &&
    (!withdrawId || String(details.withdrawId) === withdrawId)
  return balances.reduce(
    (sum, { stake }) => (stake && isMeant(stake) ? sum + stake.amount : sum),
    0n,
  )
}

/** With what was found since, which takes the place of what stood there. */
export const extendStatus = (
  status: IntentStatus,
  { errors = {}, warnings = {} }: { errors?: Problems; warnings?: Problems },
): IntentStatus => ({
  ...status,
  errors: { ...status.errors, ...keepFound(errors) },
  warnings: { ...status.warnings, ...keepFound(warnings) },
})

/** For the transfer of a coin, whose sender also pays the fee. Errors may be left undefined. */
export function buildIntentStatus(
  intent: AnyIntent,
  fee: bigint,
  errors: Record<string, Error | undefined>,
): IntentStatus {
  const { amount } = intent
  const all = { ...errors }
  if (amount === 0n && !isCancellation(intent)) all.amount ??= new AmountRequired()
  return {
    errors: keepFound(all),
    warnings: amount > 0n && 10n * fee > amount ? { feeTooHigh: new FeeTooHigh() } : {},
    estimatedFees: fee,
    amount,
    totalSpent: amount + fee,
  }
}

/** The checks of a transaction give nothing where all is well. */
export const keepFound = (problems: Problems): Record<string, Error> =>
  Object.fromEntries(
    Object.entries(problems).filter((entry): entry is [string, Error] => !!entry[1]),
  )

export function findRecipientError(intent: AnyIntent, isValid: boolean): Error | undefined {
  const { sender, recipient, asset } = intent
  if (isCancellation(intent)) return undefined
  if (!recipient) return new RecipientRequired()
  if (recipient === sender) return new InvalidAddressBecauseDestinationIsAlsoSource()
  return isValid ? undefined : new InvalidAddress(undefined, { currencyName: asset.name ?? '' })
}

/** Nothing, paid to oneself, takes the place of the pending transaction with the same number. */
function isCancellation({ sender, recipient, amount, sequence }: AnyIntent): boolean {
  return sequence !== undefined && recipient === sender && amount === 0n
}

/** For the texts of errors. */
export function writeAssetAmount({ unit }: Pick<Asset, 'unit'>, amount: bigint): string {
  if (!unit) return 'Unknown unit'
  return formatCurrencyUnit(unit, new BigNumber(amount.toString()), {
    locale: getErrorLocale(),
    showCode: true,
    disableRounding: true,
    useGrouping: false,
  })
}
