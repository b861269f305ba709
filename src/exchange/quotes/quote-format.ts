import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { findFiatCurrency } from '#core/currencies/fiat-currencies.ts'
import { type KnownAccount, resolveWalletApiAccountId } from '../known-accounts.ts'
import type { NetworkFeeContext } from './network-fee-context.ts'
import type { Quote } from './quote.ts'

type QuoteCurrency = { id: string; decimals: number; ticker: string }
type SpotPrices = Record<string, number | undefined>

/** What is needed to write a quote's amounts. */
export type QuoteFormatContext = {
  locale: string
  fiat: { ticker: string; symbol: string; magnitude: number }
  /** In the money above, by currency id. */
  spotPrices: SpotPrices
  sendCurrency?: QuoteCurrency
  receiveCurrency?: QuoteCurrency
  networkFeesCurrency?: QuoteCurrency
}

export function buildQuoteFormatContext(o: {
  args: { data: { sendAccountId: string; receiveAccountId: string } }
  accounts: readonly KnownAccount[]
  spotPrices: SpotPrices
  feeContext?: NetworkFeeContext | null
  locale?: string
  /** A ticker. */
  counterValueCurrency?: string
}): QuoteFormatContext | undefined {
  const { args, accounts, spotPrices, feeContext, locale, counterValueCurrency } = o
  const fiat = findFiatCurrency(counterValueCurrency?.toUpperCase() ?? '')
  const [unit] = fiat?.units ?? []
  if (!locale || !fiat || !unit) return undefined
  const findCurrency = (accountId: string) => {
    const known = resolveWalletApiAccountId(accounts, accountId)
    return known && describe(getAccountCurrency(known.account))
  }
  const feeCurrency = feeContext && findCryptoCurrencyById(feeContext.feeCurrencyId)
  return {
    locale,
    fiat: { ticker: fiat.ticker, symbol: fiat.symbol || fiat.ticker, magnitude: unit.magnitude },
    spotPrices,
    sendCurrency: findCurrency(args.data.sendAccountId),
    receiveCurrency: findCurrency(args.data.receiveAccountId),
    ...(feeCurrency && {
      networkFeesCurrency: {
        id: feeCurrency.id,
        ticker: feeCurrency.ticker,
        decimals: feeContext.feeCurrencyMagnitude,
      },
    }),
  }
}

const describe = ({ id, ticker, units: [unit] }: CryptoOrTokenCurrency): QuoteCurrency => ({
  id,
  ticker,
  decimals: unit?.magnitude ?? 0,
})

/** What the user really gets comes first, once the network is paid. */
export function sortQuotesByNetValue<Sorted extends Pick<Quote, 'quoteDetails'>>(
  quotes: Sorted[],
  o: {
    sortBy?: string
    spotPrices: SpotPrices
    receiveCurrencyId: string
    feeCurrencyMagnitude: number
  },
): Sorted[] {
  if (o.sortBy && o.sortBy !== 'netCounterValue') return quotes
  const getNetValue = ({ quoteDetails }: Sorted): BigNumber => {
    const { receiveAmount, estimatedNetworkFee, approvalNetworkFee, networkFees } = quoteDetails
    const received = new BigNumber(receiveAmount).times(o.spotPrices[o.receiveCurrencyId] ?? 1)
    const feeCurrencyId =
      estimatedNetworkFee?.currencyId ?? approvalNetworkFee?.currencyId ?? networkFees?.currencyId
    const fees = new BigNumber(estimatedNetworkFee?.amount ?? 0)
      .plus(approvalNetworkFee?.amount ?? 0)
      .shiftedBy(-o.feeCurrencyMagnitude)
    return received.minus(fees.times(o.spotPrices[feeCurrencyId ?? ''] ?? 0))
  }
  return quotes
    .map(quote => ({ quote, value: getNetValue(quote) }))
    .sort((a, b) => b.value.comparedTo(a.value) ?? 0)
    .map(({ quote }) => quote)
}

type QuoteAmountFormat = {
  locale?: string
  /** At most. */
  numberOfDecimals?: number
  prefix?: string
  suffix?: string
  prefixSeparator?: string
  suffixSeparator?: string
}

export type FormattedQuoteAmount = { numberValue: string; withPrefix: string; withSuffix: string }

/** Three empty texts for what is no number. */
export function formatQuoteAmount(
  value: BigNumber | string | number | null | undefined,
  format: QuoteAmountFormat = {},
): FormattedQuoteAmount {
  const { locale = 'en', numberOfDecimals, prefix = '', suffix = '' } = format
  const { prefixSeparator = '', suffixSeparator = '\u00a0' } = format
  const amount = new BigNumber(value === '' ? Number.NaN : (value ?? Number.NaN))
  if (!amount.isFinite()) return { numberValue: '', withPrefix: '', withSuffix: '' }
  const rounded =
    numberOfDecimals === undefined
      ? amount
      : amount.decimalPlaces(numberOfDecimals, BigNumber.ROUND_HALF_UP)
  const numberValue = rounded.toFormat({ groupSize: 3, ...getSeparators(locale) })
  return {
    numberValue,
    withPrefix: prefix ? prefix + prefixSeparator + numberValue : numberValue,
    withSuffix: suffix ? numberValue + suffixSeparator + suffix : numberValue,
  }
}

function getSeparators(locale: string) {
  try {
    const parts = new Intl.NumberFormat(locale).formatToParts(10_000.2)
    const find = (type: string) => parts.find(part => part.type === type)?.value
    return { decimalSeparator: find('decimal') ?? '.', groupSeparator: find('group') ?? '' }
  } catch {
    return { decimalSeparator: '.', groupSeparator: ',' } // no such language
  }
}
