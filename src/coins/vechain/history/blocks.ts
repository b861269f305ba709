import { z } from 'zod'
import { listTransfer } from '#core/generic-bridge/block-operations.ts'
import type {
  Block,
  BlockInfo,
  BlockOperation,
  BlockTransaction,
  CoinApiContext,
} from '#core/model/coin-api.ts'
import { readRecords } from '#core/network/read-records.ts'
import { toChecksumAddress } from '../address.ts'
import {
  amount,
  eventLog,
  fetchBlock,
  transferLog,
  VECHAIN_TRANSFER_TOPIC,
  type WholeBlock,
} from '../node/ask-node.ts'
import { vthoAsset } from '../vtho.ts'
import { readTokenEvent } from './list-operations.ts'

const transaction = z.object({
  id: z.string(),
  gasPayer: z.string(),
  /** The fee in VTHO. */
  paid: amount,
  reverted: z.boolean(),
  /** Of each of its clauses. */
  outputs: z
    .array(
      z.object({
        events: z.array(eventLog.omit({ meta: true })),
        transfers: z.array(transferLog.omit({ meta: true })),
      }),
    )
    .nullish(),
})

export async function getBlockInfo(context: CoinApiContext, height: number): Promise<BlockInfo> {
  return describeBlock(await fetchBlock(context, height, false))
}

/** What its transactions moved, tokens included. VTHO pays the fees. */
export async function getBlock(context: CoinApiContext, height: number): Promise<Block> {
  const block = await fetchBlock(context, height, true)
  return {
    info: describeBlock(block),
    transactions: await readRecords('vechain', block.transactions, record => [
      toBlockTransaction(record),
    ]),
  }
}

const describeBlock = ({ number: height, id, timestamp, parentID }: WholeBlock): BlockInfo => ({
  height,
  hash: id,
  time: new Date(timestamp * 1000),
  ...(height > 0 && { parent: { height: height - 1, hash: parentID } }),
})

function toBlockTransaction(record: unknown): BlockTransaction {
  const { id, gasPayer, paid, reverted, outputs } = transaction.parse(record)
  return {
    hash: id,
    failed: reverted,
    fees: paid,
    feesPayer: toChecksumAddress(gasPayer),
    details: { feeCurrencyAddress: vthoAsset.assetReference },
    operations: (outputs ?? []).flatMap(({ transfers, events }) => [
      ...transfers.flatMap(({ sender, recipient, amount }) =>
        listMove({ from: sender, to: recipient, asset: { type: 'native' }, value: amount }),
      ),
      ...events
        .filter(({ topics: [kind] }) => kind === VECHAIN_TRANSFER_TOPIC)
        .flatMap(event => listMove(readTokenEvent(event))),
    ]),
  }
}

const listMove = (move: ReturnType<typeof readTokenEvent>): BlockOperation[] =>
  move
    ? listTransfer(toChecksumAddress(move.from), toChecksumAddress(move.to), move.asset, move.value)
    : []
