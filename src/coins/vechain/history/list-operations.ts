import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { toChecksumAddress } from '../address.ts'
import {
  type EventLog,
  fetchReceipt,
  fetchTokenTransfers,
  fetchTransaction,
  fetchVetTransfers,
  type LogRange,
  type TransferLog,
} from '../node/ask-node.ts'
import { vthoAsset } from '../vtho.ts'

type Move = Pick<ChainOperation, 'asset' | 'value'> & {
  from: string
  to: string
  meta: TransferLog['meta']
}

/** The network lists what has moved. Of what has failed, and of fees, only receipts tell. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight: fromBlock, doubtful = [] }: PageOptions,
): Promise<Page<ChainOperation>> {
  const read =
    <Log>(
      kind: string,
      fetchPage: (context: CoinApiContext, address: string, range: LogRange) => Promise<Log[]>,
      toMoves: (log: Log) => Move[],
    ) =>
    async (at = '0'): Promise<Page<ChainOperation>> => {
      const offset = Number(at)
      const page = await fetchPage(context, address, { fromBlock, offset })
      const fees = await fetchFees(context, address, page.flatMap(toMoves))
      const items = page.flatMap((log, index) =>
        toMoves(log).flatMap(move =>
          toOperations(move, address, `${kind} ${offset + index}`, fees.get(move.meta.txID)),
        ),
      )
      return { items, ...(page.length > 0 && { next: String(offset + page.length) }) }
    }
  return readInTurn(
    read('coin', fetchVetTransfers, readTransfer),
    read('token', fetchTokenTransfers, readTokenTransfer),
    async () => ({ items: await listFailed(context, address, doubtful) }),
  )(cursor)
}

const readTransfer = ({ sender, recipient, amount, meta }: TransferLog): Move[] => [
  { from: sender, to: recipient, value: BigInt(amount), asset: { type: 'native' }, meta },
]

/** Collectibles have their number as a topic, and no amount. */
export function readTokenTransfer({ address, topics, data, meta }: EventLog): Move[] {
  const [, from = '', to = ''] = topics.map(topic => `0x${topic.slice(-40)}`)
  if (topics.length !== 3 || data.length !== 66) return []
  const asset = { type: vthoAsset.type, assetReference: toChecksumAddress(address) }
  return [{ from, to, value: BigInt(data), asset, meta }]
}

async function listFailed(
  context: CoinApiContext,
  address: string,
  hashes: readonly string[],
): Promise<ChainOperation[]> {
  const found = await mapWithConcurrencyLimit(5, hashes, async hash => {
    const receipt = await fetchReceipt(context, hash)
    if (!receipt?.reverted) return []
    const { clauses = [] } = (await fetchTransaction(context, hash)) ?? {}
    const fee = { payer: toChecksumAddress(receipt.gasPayer), paid: BigInt(receipt.paid) }
    const operation = {
      senders: [toChecksumAddress(address)],
      recipients: clauses.flatMap(({ to }) => (to ? [toChecksumAddress(to)] : [])),
      tx: describeTransaction(receipt.meta, fee),
      details: feeDetails,
    }
    const payment = { id: 'failed', type: 'OUT', value: 0n, asset: { type: 'native' } }
    return [
      { ...operation, ...payment, tx: { ...operation.tx, failed: true } },
      ...(isSame(fee.payer, address) ? [describeFee(operation, address, fee.paid)] : []),
    ]
  })
  return found.flat()
}

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

type Fee = { payer: string; paid: bigint }

/** Only what the account itself has signed can have cost it something. */
async function fetchFees(context: CoinApiContext, address: string, moves: Move[]) {
  const signed = moves.filter(({ meta }) => isSame(meta.txOrigin, address))
  const hashes = [...new Set(signed.map(({ meta }) => meta.txID))]
  const fees = await mapWithConcurrencyLimit(5, hashes, async (hash): Promise<[string, Fee]> => {
    const receipt = await fetchReceipt(context, hash)
    if (!receipt) throw new Error(`The node has no receipt of ${hash}`)
    return [hash, { payer: toChecksumAddress(receipt.gasPayer), paid: BigInt(receipt.paid) }]
  })
  return new Map(fees)
}

function toOperations(
  { from, to, value, asset, meta }: Move,
  address: string,
  id: string,
  fee: Fee | undefined,
): ChainOperation[] {
  const operation = {
    senders: [toChecksumAddress(from)],
    recipients: [toChecksumAddress(to)],
    value,
    asset,
    tx: describeTransaction(meta, fee),
    ...(fee && { details: feeDetails }),
  }
  const isPaidHere = fee && isSame(fee.payer, address)
  return [
    ...(isSame(from, address) ? [{ ...operation, id: `${id} OUT`, type: 'OUT' }] : []),
    ...(isSame(to, address) ? [{ ...operation, id: `${id} IN`, type: 'IN' }] : []),
    // Once for each transaction, however much it moves: all of these are equal.
    ...(isPaidHere ? [describeFee(operation, address, fee.paid)] : []),
  ]
}

const feeDetails = { feeCurrencyAddress: vthoAsset.assetReference }

function describeTransaction(meta: TransferLog['meta'], fee: Fee | undefined) {
  const date = new Date(meta.blockTimestamp * 1000)
  return {
    hash: meta.txID,
    block: { height: meta.blockNumber, hash: meta.blockID, time: date },
    fees: fee?.paid ?? 0n,
    feesPayer: fee?.payer ?? toChecksumAddress(meta.txOrigin),
    date,
    failed: false,
  }
}

/** As VTHO's own history has it. */
const describeFee = (
  operation: Pick<ChainOperation, 'senders' | 'tx' | 'details'>,
  address: string,
  value: bigint,
): ChainOperation => ({
  ...operation,
  id: 'fee',
  type: 'FEES',
  senders: [toChecksumAddress(address)],
  recipients: [],
  value,
  asset: vthoAsset,
})
