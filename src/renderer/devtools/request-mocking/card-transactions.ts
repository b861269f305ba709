import {
  listSampleTransactions,
  type SampleTransaction,
} from '#packages/pay/card-api/samples/sample-transactions.ts'

const PAGE_SIZE = 6

let transactions: SampleTransaction[] | undefined
let added = 0

/** Nothing while the issuer answers. */
export const getMockTransactions = () => transactions

export function fillMockTransactions(): void {
  transactions = listSampleTransactions()
}

export function clearMockTransactions(): void {
  transactions = []
}

export function resetMockTransactions(): void {
  transactions = undefined
}

/** Puts a new payment in front that only this coin has paid, such as "usdc". */
export function addMockTransaction(currency: string): void {
  add(currency, legs => legs.filter(leg => leg.currency.toLowerCase() === currency))
}

/** Puts a new payment in front that several coins have paid. */
export function addMultiSourceMockTransaction(): void {
  add('multi', legs => (legs.length > 1 ? legs : []))
}

type Legs = SampleTransaction['fundingSources']

function add(name: string, choose: (legs: Legs) => Legs): void {
  const sample = listSampleTransactions().find(one => choose(one.fundingSources).length > 0)
  if (!sample) return
  const id = `devtool-${name}-${++added}`
  const dateTime = new Date().toISOString()
  const fundingSources = choose(sample.fundingSources).map((leg, place) => ({
    ...leg,
    id: `devtool-${name}-source-${added}${name === 'multi' ? `-${place}` : ''}`,
    dateTime,
  }))
  const transaction = { ...sample, id, transactionId: id, dateTime, fundingSources }
  transactions = [transaction, ...(transactions ?? [])]
}

export function pageOfMockTransactions(request: Request): SampleTransaction[] {
  const page = new URL(request.url).searchParams.get('page') ?? ''
  const start = /^\d+$/.test(page) ? Number(page) * PAGE_SIZE : 0
  return (transactions ?? listSampleTransactions()).slice(start, start + PAGE_SIZE)
}
