import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { readInTurn } from '#core/generic-bridge/reading/history-pages.ts'
import type { ChainOperation, CoinApiContext, Page, PageOptions } from '#core/model/coin-api.ts'
import { toChecksumAddress } from '../address.ts'
import {
  type EventLog,
  fetchReceipt,
  fetchTokenTransfers,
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

/** The network lists what has moved. What has failed, it does not list, nor what fees have cost. */
export async function listOperations(
  context: CoinApiContext,
  address: string,
  { cursor, minHeight: fromBlock }: PageOptions,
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
  const date = new Date(meta.blockTimestamp * 1000)
  const operation = {
    senders: [toChecksumAddress(from)],
    recipients: [toChecksumAddress(to)],
    value,
    asset,
    tx: {
      hash: meta.txID,
      block: { height: meta.blockNumber, hash: meta.blockID, time: date },
      fees: fee?.paid ?? 0n,
      feesPayer: fee?.payer ?? toChecksumAddress(meta.txOrigin),
      date,
      failed: false,
    },
    ...(fee && { details: { feeCurrencyAddress: vthoAsset.assetReference } }),
  }
  const isPaidHere = fee && isSame(fee.payer, address)
  return [
    ...(isSame(from, address) ? [{ ...operation, id: `${id} OUT`, type: 'OUT' }] : []),
    ...(isSame(to, address) ? [{ ...operation, id: `${id} IN`, type: 'IN' }] : []),
    // Once for each transaction, however much it moves: all of these are equal.
    ...(isPaidHere ? [describeFee(operation, address, fee.paid)] : []),
  ]
}

/** As VTHO's own history has it. */
const describeFee = (
  operation: Omit<ChainOperation, 'id' | 'type'>,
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
