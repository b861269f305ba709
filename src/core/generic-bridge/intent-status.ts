import { BigNumber } from '#core/amounts/big-number.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import {
  AmountRequired,
  FeeTooHigh,
  InvalidAddress,
  InvalidAddressBecauseDestinationIsAlsoSource,
  RecipientRequired,
} from '#core/errors/coin-errors.ts'
import type { Asset, Intent, IntentStatus } from '#core/model/coin-api.ts'

// What the `validateIntent` of most chains has in common.

type AnyIntent = Pick<Intent, 'sender' | 'recipient' | 'amount' | 'asset' | 'sequence'>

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
export const keepFound = (problems: Record<string, Error | undefined>): Record<string, Error> =>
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
  const format = { showCode: true, disableRounding: true, useGrouping: false }
  return formatCurrencyUnit(unit, new BigNumber(amount.toString()), format)
}
