import type { CardMerchantCategory } from '../merchant-categories.ts'

const base = {
  id: '5f0c2c52-7d0e-4b0f-9a43-1f6f6f1b2a10',
  cardId: '4000000000000004242',
  panLast4: '9189',
  transactionId: '1728902676276',
  dateTime: '2024-10-14T10:44:36.276Z',
  sign: 'DEBIT',
  merchantNameLocation: 'ONLINE STORE, LONDON',
  merchantType: 'OutOfWalletOnline',
  mcc: 5964,
  mccCategory: 'MISC' as CardMerchantCategory,
  transactionCurrency: 'EUR',
  amountInTransactionCurrency: '0.79',
  feesInTransactionCurrency: '0',
  originalCurrency: 'USD',
  amountInOriginalCurrency: '0.85',
  feesInOriginalCurrency: '0',
  billingConversionRate: '0.9294117647058824',
  ecbRate: '0.9161704076958315',
  status: 'CONFIRMED',
  declineReason: '',
}

type FundingLeg = { currency: string; amount: string; sign: string } & Record<string, string>
export type SampleTransaction = typeof base & {
  fundingSources: FundingLeg[]
  cashback?: Record<string, string>
}

const first: SampleTransaction = {
  ...base,
  fundingSources: [
    {
      id: 'a3f2f1b8-3c0e-4a52-8e4a-0d1a7c9e5b11',
      address: `0x${'1'.repeat(40)}`,
      network: 'linea',
      txHash: `0x${'3'.repeat(64)}`,
      currency: 'usdc',
      amount: '0.104201',
      fees: '0',
      swapFee: '0.00208',
      sign: 'DEBIT',
      status: 'CONFIRMED',
      dateTime: '2024-10-14T10:44:36.288Z',
    },
  ],
  cashback: {
    amount: '0.000104',
    currency: 'BXX',
    fiatAmount: '0.01',
    fiatCurrency: 'EUR',
    ratePercent: '2',
    status: 'EARNED',
  },
}

/** Category, merchant, status, price in euros, and the coins that paid. */
type Row = [CardMerchantCategory, string, string, string, Record<string, string>]

const rows: Row[] = [
  ['SUBSCRIPTIONS', 'MUSIC BOX, STOCKHOLM', 'CONFIRMED', '12.99', { usdc: '13.0214' }],
  ['FOOD', 'CORNER BAKERY, PARIS', 'PENDING', '4.75', { btc: '0.00005231' }],
  [
    'TRAVEL',
    'NORTH AIRWAYS, OSLO',
    'REVERTED',
    '349.90',
    { eth: '0.104873912345678901', usdc: '14.821903', btc: '0.00218734' },
  ],
  ['ENTERTAINMENT', 'GRAND CINEMA, VIENNA', 'CONFIRMED', '9.99', { usdc: '10.0142' }],
  ['HEALTH', 'CITY PHARMACY, LYON', 'CONFIRMED', '26.40', { eth: '0.007913' }],
  ['ATM', 'STATION BANK, BERLIN', 'DECLINED', '100.00', { btc: '0.00110245' }],
  ['UTILITIES', 'CLEAR WATER, MADRID', 'CONFIRMED', '78.32', { usdc: '78.4318' }],
]

/** One payment of each merchant category. */
export const listSampleTransactions = (): SampleTransaction[] => [...rows.map(makeSample), first]

function makeSample(
  [mccCategory, merchantNameLocation, status, amount, legs]: Row,
  place: number,
): SampleTransaction {
  const isPaid = status !== 'DECLINED' && status !== 'REVERTED'
  const fiatAmount = (Number(amount) / 100).toFixed(2)
  return {
    ...base,
    id: base.id.slice(0, -1) + (place + 1), // the first payment has 0
    merchantNameLocation,
    mccCategory,
    amountInTransactionCurrency: amount,
    amountInOriginalCurrency: amount,
    originalCurrency: 'EUR',
    billingConversionRate: '1',
    ecbRate: '1',
    status,
    declineReason: status === 'DECLINED' ? 'INSUFFICIENT_FUNDS' : '',
    fundingSources: Object.entries(legs).map(([currency, amount]) => ({
      currency,
      amount,
      sign: 'DEBIT',
    })),
    ...(isPaid && {
      cashback: {
        amount: (0.0104 * Number(fiatAmount)).toFixed(6),
        currency: 'BXX',
        fiatAmount,
        fiatCurrency: 'EUR',
        ratePercent: '1',
        status: 'EARNED',
      },
    }),
  }
}
