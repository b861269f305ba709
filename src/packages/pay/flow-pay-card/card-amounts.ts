import type {
  PayCardFundingSource,
  PayCardTransaction,
} from '#packages/pay/card-api/card-protocol.ts'

/** Writes a decimal text, which may begin with a sign. */
export type WriteCardAmount = (value: string, currency: string, kind: 'fiat' | 'crypto') => string

export function formatSignedAmount(value: string, sign: 'DEBIT' | 'CREDIT'): string {
  return `${sign === 'DEBIT' ? '-' : '+'}${value}`
}

/** What was declined was never taken, so it has no sign. */
export function formatCardFiatAmount(
  { amountInTransactionCurrency, transactionCurrency, sign, status }: PayCardTransaction,
  write: WriteCardAmount,
): string {
  const isTaken = status !== 'DECLINED'
  return write(
    isTaken ? formatSignedAmount(amountInTransactionCurrency, sign) : amountInTransactionCurrency,
    transactionCurrency,
    'fiat',
  )
}

/** The coins that paid. */
export function formatFundingAssets(
  sources: readonly PayCardFundingSource[],
  write: WriteCardAmount,
): string | undefined {
  if (sources.length === 0) return undefined
  return sources
    .map(({ amount, currency, sign }) =>
      write(formatSignedAmount(amount, sign), currency, 'crypto'),
    )
    .join(' · ')
}

/** The same in a few words. */
export function formatFundingSummary(
  { fundingSources, status }: PayCardTransaction,
  writeCount: (count: number) => string,
  write: WriteCardAmount,
): string | undefined {
  if (status === 'DECLINED') return undefined
  return fundingSources.length > 1
    ? writeCount(fundingSources.length)
    : formatFundingAssets(fundingSources, write)
}

/** "SHOP, CITY" is at "SHOP". */
export function getMerchantName(merchantNameLocation: string): string {
  const end = merchantNameLocation.lastIndexOf(',')
  return merchantNameLocation.slice(0, Math.max(end, 0)).trim() || merchantNameLocation
}

export const maskPanLast4 = (digits: string) => `***${digits}`
