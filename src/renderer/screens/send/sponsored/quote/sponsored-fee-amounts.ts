import type { BigNumber } from '#core/amounts/big-number.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { formatCurrencyUnit } from '#core/display/amount-text.ts'
import { toBigNumber } from '#core/generic-bridge/integer-amounts.ts'
import type { SponsoredFeeQuote } from './use-sponsored-fee-quote.ts'

type Amounts = {
  quote: SponsoredFeeQuote | null
  nativeUnit: Unit | undefined
  fiatUnit: Unit
  standardFeeFiat: BigNumber | null
  sponsoredFeeFiat: BigNumber | null
  locale: string
}

export type FeeText = {
  value: string
  secondaryValue?: string | undefined
  /** The dearer standard fee, to be struck through. */
  originalValue?: string | undefined
}

export type SponsoredFeeAmounts = { standard: FeeText; sponsored: FeeText }

/** Both fees, as far as they are known. */
export function getSponsoredFeeAmounts({
  quote,
  nativeUnit,
  fiatUnit,
  standardFeeFiat,
  sponsoredFeeFiat,
  locale,
}: Amounts): SponsoredFeeAmounts | null {
  const feeUnit = quote?.feeAsset.unit
  if (!quote || !feeUnit || !nativeUnit) return null
  const write = (unit: Unit, amount: BigNumber) =>
    formatCurrencyUnit(unit, amount, { locale, showCode: true, disableRounding: true })
  const writeFiat = (amount: BigNumber | null) =>
    amount ? formatCurrencyUnit(fiatUnit, amount, { locale, showCode: true }) : undefined

  const standard = write(nativeUnit, toBigNumber(quote.originalValue))
  const isCheaper = !!sponsoredFeeFiat?.gt(0) && !!standardFeeFiat?.gt(sponsoredFeeFiat)
  return {
    standard: { value: standard, secondaryValue: writeFiat(standardFeeFiat) },
    sponsored: {
      value: write(feeUnit, toBigNumber(quote.value)),
      secondaryValue: writeFiat(sponsoredFeeFiat),
      originalValue: isCheaper ? standard : undefined,
    },
  }
}
