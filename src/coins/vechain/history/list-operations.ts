import { createAsyncCache } from '#core/async/async-cache.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { NotThereYet, readRecords } from '#core/network/read-records.ts'
import { toChecksumAddress } from '../address.ts'
import {
  eventLog,
  fetchReceipt,
  fetchTokenTransfers,
  fetchTransaction,
  fetchVetTransfers,
  type LogMeta,
  type TokenEvent,
  transferLog,
} from '../node/ask-node.ts'
import { vthoAsset } from '../vtho.ts'

type Move = Pick<ChainOperation, 'asset' | 'value'> & {
  from: string
  to: string
  meta: LogMeta
}

const REQUESTS_AT_ONCE = 5

/** The network lists what has moved. Of what has failed, and of fees, only receipts tell. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight: fromBlock, doubtful = [] }: PageOptions,
): Promise<Page<ChainOperation>> {
  const read =
    (
      kind: string,
      fetchPage: typeof fetchVetTransfers,
      toMove: (log: unknown) => Move | undefined,
    ) =>
    async (at = '0'): Promise<Page<ChainOperation>> => {
      const offset = Number(at)
      const page = await fetchPage(context, address, { fromBlock, offset })
      const logs = page.map((log, index) => ({ log, id: `${kind} ${offset + index}` }))
      const readLog = async ({ log, id }: (typeof logs)[number]) => {
        const move = toMove(log)
        if (!move) return []
        const { txOrigin, txID } = move.meta
        // Only what the account itself has signed can have cost it something.
        const fee = isSame(txOrigin, address) ? await fetchFee(context, txID) : undefined
        return toOperations(move, address, id, fee)
      }
      const items = await readRecords('vechain', logs, readLog, REQUESTS_AT_ONCE)
      return { items, ...(page.length > 0 && { next: String(offset + page.length) }) }
    }
  return readInTurn(
    read('coin', fetchVetTransfers, readTransfer),
    read('token', fetchTokenTransfers, readTokenTransfer),
    async () => ({ items: await listFailed(context, address, doubtful) }),
  )(cursor)
}

function readTransfer(log: unknown): Move {
  const { sender: from, recipient: to, amount: value, meta } = transferLog.parse(log)
  return { from, to, value, asset: { type: 'native' }, meta }
}

export function readTokenTransfer(log: unknown): Move | undefined {
  const { meta, ...event } = eventLog.parse(log)
  const move = readTokenEvent(event)
  return move && { ...move, meta }
}

/** Nothing for collectibles: they have their number as a topic, and no amount. */
export function readTokenEvent({
  address,
  topics,
  data,
}: TokenEvent): Omit<Move, 'meta'> | undefined {
  const [, from = '', to = ''] = topics.map(topic => `0x${topic.slice(-40)}`)
  if (topics.length !== 3 || data.length !== 66) return undefined
  const asset = { type: vthoAsset.type, assetReference: toChecksumAddress(address) }
  return { from, to, value: BigInt(data), asset }
}

function listFailed(
  context: CoinApiContext,
  address: string,
  hashes: readonly string[],
): Promise<ChainOperation[]> {
  const readFailed = async (hash: string) => {
    const receipt = await fetchReceipt(context, hash)
    if (!receipt?.reverted) return []
    const { clauses = [] } = (await fetchTransaction(context, hash)) ?? {}
    const fee = { payer: toChecksumAddress(receipt.gasPayer), paid: receipt.paid }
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
  }
  return readRecords('vechain', hashes, readFailed, REQUESTS_AT_ONCE)
}

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()

type Fee = { payer: string; paid: bigint }

/** One transaction can move much, in both lists. */
const fetchFee = createAsyncCache(
  async (context: CoinApiContext, hash: string): Promise<Fee> => {
    const receipt = await fetchReceipt(context, hash)
    if (!receipt) throw new NotThereYet(`The node has no receipt of ${hash}`)
    return { payer: toChecksumAddress(receipt.gasPayer), paid: receipt.paid }
  },
  (_context, hash) => hash,
  { max: 1000 },
)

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

function describeTransaction(meta: LogMeta, fee: Fee | undefined) {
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
