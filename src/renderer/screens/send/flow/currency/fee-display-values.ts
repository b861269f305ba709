import { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import type { TransactionStatus } from '#core/model/transaction.ts'

type Fees = {
  /** What is written first: the countervalue with the coin's own amount, or one of them alone. */
  mode: 'both' | 'fiat' | 'crypto'
  estimatedFees: BigNumber
  estimatedFeesCountervalue: BigNumber | null | undefined
  displayUnit: Unit
  fiatUnit: Unit
  locale: string
}

export type FeeDisplayValues = { displayFeesValue: string; secondaryFeesValue: string | null }

const ZERO = new BigNumber(0)

/** Some networks take nothing for a payment, which is not the same as a fee that nobody knows yet. */
export const isFeeKnown = ({ estimatedFees, amount, errors }: TransactionStatus): boolean =>
  estimatedFees.gt(0) || (amount.gt(0) && Object.keys(errors).length === 0)

export function getFeeDisplayValues(fees: Fees): FeeDisplayValues {
  const { mode, estimatedFees, estimatedFeesCountervalue, displayUnit, fiatUnit, locale } = fees
  const isKnown = estimatedFees.isFinite() && estimatedFees.gt(0)
  // Less than half of the smallest coin would read as nothing.
  const fiat = ((isKnown && estimatedFeesCountervalue) || ZERO).integerValue(
    BigNumber.ROUND_HALF_UP,
  )
  const write = (unit: Unit, amount: BigNumber) =>
    formatCurrencyUnit(unit, amount, { locale, showCode: true })

  const fiatText = write(fiatUnit, fiat)
  const cryptoText = write(displayUnit, isKnown ? estimatedFees : ZERO)
  const alone = (displayFeesValue: string) => ({ displayFeesValue, secondaryFeesValue: null })

  if (mode === 'both' && (!isKnown || fiat.gt(0)))
    return { displayFeesValue: fiatText, secondaryFeesValue: cryptoText }
  if (!isKnown) return alone('-')
  return alone(mode === 'fiat' && fiat.gt(0) ? fiatText : cryptoText)
}
