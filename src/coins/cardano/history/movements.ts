import type { ChainOperation } from '#core/model/coin-api.ts'
import { writeAddress } from '../address/address-text.ts'
import type { IndexedOutput, IndexedTransaction } from '../node/indexer.ts'
import { getAssetId, mergeTokens } from '../tokens.ts'
import { MEMO_LABEL } from '../transaction.ts'
import type { StakeEvents } from './stake-events.ts'
import { listTokens } from './utxos.ts'

export type HistoryOwner = {
  freshAddress: string
  isOwn(paymentKey: string): boolean
}

/** One entry for the coins that a transaction moved, one for rewards, and one for each token. */
export function listMovements(
  transaction: IndexedTransaction,
  { freshAddress, isOwn }: HistoryOwner,
  events: StakeEvents,
): ChainOperation[] {
  const { hash, blockHeight, blockHash, timestamp, inputs, outputs } = transaction
  const { deposit, refund, withdrawal } = events
  const spent = inputs.filter(({ paymentKey }) => isOwn(paymentKey))
  const received = outputs.filter(({ paymentKey }) => isOwn(paymentKey))
  // Where the account spends nothing, other people's deposits would be taken for a fee.
  const fee = spent.length > 0 ? reckonFee(transaction, events) : 0n
  // The rewards belonged to the account before: they have an entry of their own.
  const change = sumValues(received) - sumValues(spent) - withdrawal
  // Several people may pay for one transaction together.
  const paysFee = spent.length > 0 && -change >= fee

  // What the account pays to itself, such as change, nobody wants to know.
  const isOthers = ({ paymentKey }: IndexedOutput) => !isOwn(paymentKey)
  const senders = listAddresses(change > 0n ? inputs.filter(isOthers) : spent)
  const recipients = listAddresses(change < 0n ? outputs.filter(isOthers) : received)
  const date = new Date(timestamp)
  const block = { height: blockHeight, hash: blockHash, time: date }
  const payer = inputs.find(isOthers)
  const isOthersFee = !paysFee && change < 0n
  const tx = {
    ...{ hash, block, fees: fee, date, failed: false },
    ...(isOthersFee && payer && { feesPayer: writeAddress(payer.address) }),
  }
  const memo = findMemo(transaction)
  const describe = (part: Pick<ChainOperation, 'type' | 'value'> & Partial<ChainOperation>) => ({
    ...{ id: hash, asset: { type: 'native' }, senders, recipients, tx },
    ...part,
  })

  const tokens = mergeTokens([
    ...received.flatMap(listTokens),
    ...spent.flatMap(listTokens).map(token => ({ ...token, amount: token.amount.negated() })),
  ]).filter(({ amount }) => !amount.isZero())

  return [
    describe({
      type: findType(change, deposit),
      value: change < 0n ? -change - (paysFee ? fee : 0n) : change,
      details: {
        ...(spent.length > 0 && { inputs: spent.map(({ txId, index }) => `${txId}-${index}`) }),
        ...(memo && { memo }),
        ...(deposit > 0n && { deposit: String(deposit) }),
        ...(refund > 0n && { refund: String(refund) }),
      },
    }),
    ...(withdrawal > 0n
      ? [describe({ type: 'REWARD', value: withdrawal, senders: [], recipients: [] })]
      : []),
    ...tokens.map(token =>
      describe({
        type: token.amount.isNegative() ? 'OUT' : 'IN',
        value: BigInt(token.amount.abs().toFixed()),
        asset: {
          type: 'token',
          assetReference: getAssetId(token),
          assetOwner: freshAddress,
        },
        // Who is named here has paid the fee, which the token's history then shows.
        details: { parentSenders: paysFee ? [freshAddress] : [] },
      }),
    ),
  ]
}

/** What goes in and does not come out. */
function reckonFee(
  { inputs, outputs, withdrawals }: IndexedTransaction,
  { deposit, refund }: StakeEvents,
): bigint {
  const withdrawn = withdrawals?.reduce((total, { amount }) => total + BigInt(amount), 0n) ?? 0n
  const fee = sumValues(inputs) + withdrawn + refund - sumValues(outputs) - deposit
  return fee > 0n ? fee : 0n
}

/** What leaves with nothing but the fee becomes one for the fee later on. */
function findType(change: bigint, deposit: bigint): string {
  if (change > 0n) return 'IN'
  if (change === 0n) return 'NONE'
  return deposit > 0n ? 'DELEGATE' : 'OUT'
}

const sumValues = (parts: IndexedOutput[]) =>
  parts.reduce((total, { value }) => total + BigInt(value), 0n)

const listAddresses = (parts: IndexedOutput[]) => [
  ...new Set(parts.map(({ address }) => writeAddress(address))),
]

function findMemo({ metadata }: IndexedTransaction): string | undefined {
  try {
    const entry = metadata?.data?.find(({ label }) => label === String(MEMO_LABEL))
    const { msg } = JSON.parse(entry?.value ?? '{}')
    return Array.isArray(msg) ? msg.join(', ') : undefined
  } catch {
    // Anybody can write anything there.
    return undefined
  }
}
