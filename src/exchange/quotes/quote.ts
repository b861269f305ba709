type Fee = { currencyId: string; amount: string | number }

/** One provider's price. Amounts that are received are in whole units, fees in the smallest one. */
export type Quote = {
  provider: string
  quoteId?: string
  /** What only this provider tells. */
  customFields?: Record<string, unknown>
  quoteDetails: {
    receiveAmount: string | number
    estimatedNetworkFee?: Fee
    /** Of the transaction that lets a contract take the tokens. */
    approvalNetworkFee?: Fee
    networkFees?: { currencyId?: string }
  }
}

export function getQuoteId({ quoteId, customFields }: Quote): string | undefined {
  const { quoteId: customId } = customFields ?? {}
  return quoteId ?? (typeof customId === 'string' && customId ? customId : undefined)
}

/** A provider's second interface is still the same provider. */
export const normalizeProviderId = (id: string) => (id === 'changelly_v2' ? 'changelly' : id)

export const isUniswapDutchQuote = ({ customFields }: Pick<Quote, 'customFields'>): boolean =>
  String(customFields?.['@type'] ?? '').includes('UniswapDutchCustomFields')

/** Whether market makers bid for the trade, or a pool on the chain makes the price. */
export const getQuoteKind = (quote: Pick<Quote, 'provider' | 'customFields'>): 'RFQ' | 'AMM' =>
  quote.provider === 'oneinchfusion' || isUniswapDutchQuote(quote) ? 'RFQ' : 'AMM'

export const isRfqQuote = (quote: Pick<Quote, 'provider' | 'customFields'>): boolean =>
  getQuoteKind(quote) === 'RFQ'

export const roundToOneDecimal = (value: number): number =>
  Number.isSafeInteger(value) ? value : Math.round(value * 10) / 10
