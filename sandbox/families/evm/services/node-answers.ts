import { isLegacyTx } from '@ethereumjs/tx'
import type { ChainBlock, ChainEntry, WaitingTransaction } from '../chain/chain.ts'
import { toQuantity } from '../chain/hex.ts'
import type { InnerCall } from '../chain/inner-calls.ts'
import { priceOf } from '../chain/refusals.ts'

export function describeTransaction(found: ChainEntry | WaitingTransaction) {
  const { hash, transaction, sender } = found
  const { gasLimit, data, ...fields } = transaction.toJSON()
  const entry = 'block' in found ? found : undefined
  return {
    type: toQuantity(transaction.type),
    ...fields,
    hash,
    from: sender,
    to: fields.to ?? null,
    gas: gasLimit,
    input: data,
    gasPrice: toQuantity(entry?.price ?? priceOf(transaction).cap),
    chainId: toQuantity(transaction.common.chainId()),
    ...(!isLegacyTx(transaction) && { yParity: fields.v }),
    blockHash: entry?.block.hash ?? null,
    blockNumber: entry ? toQuantity(entry.block.height) : null,
    transactionIndex: entry ? toQuantity(entry.index) : null,
  }
}

export function describeReceipt({ hash, transaction, sender, outcome, ...entry }: ChainEntry) {
  const { block, index, price, dataFee } = entry
  const place = {
    transactionHash: hash,
    transactionIndex: toQuantity(index),
    blockHash: block.hash,
    blockNumber: toQuantity(block.height),
  }
  const before = block.entries.slice(0, index)
  const logsBefore = before.reduce((count, one) => count + one.outcome.logs.length, 0)
  const gasBefore = before.reduce((sum, one) => sum + one.outcome.gasUsed, 0n)
  return {
    ...place,
    type: toQuantity(transaction.type),
    status: outcome.failed ? '0x0' : '0x1',
    from: sender,
    to: transaction.to?.toString() ?? null,
    contractAddress: outcome.createdAddress ?? null,
    gasUsed: toQuantity(outcome.gasUsed),
    cumulativeGasUsed: toQuantity(gasBefore + outcome.gasUsed),
    effectiveGasPrice: toQuantity(price),
    logsBloom: NO_BLOOM,
    logs: outcome.logs.map((log, position) => ({
      ...log,
      ...place,
      logIndex: toQuantity(logsBefore + position),
      removed: false,
    })),
    ...(dataFee > 0n && { l1Fee: toQuantity(dataFee) }),
  }
}

export function describeBlock(block: ChainBlock, isWhole: boolean) {
  const { height, hash, parentHash, time, baseFee, header, entries } = block
  const { transactionsTrie, receiptTrie, coinbase, uncleHash, ...fields } = header.header.toJSON()
  return {
    ...fields,
    number: toQuantity(height),
    hash,
    parentHash,
    timestamp: toQuantity(Math.floor(time / 1000)),
    baseFeePerGas: toQuantity(baseFee),
    gasUsed: toQuantity(entries.reduce((sum, { outcome }) => sum + outcome.gasUsed, 0n)),
    miner: coinbase,
    sha3Uncles: uncleHash,
    transactionsRoot: transactionsTrie,
    receiptsRoot: receiptTrie,
    size: '0x220',
    uncles: [],
    transactions: entries.map(entry => (isWhole ? describeTransaction(entry) : entry.hash)),
  }
}

/** As Erigon traces a block: one flat list. */
export function listTraces({ hash, height, entries }: ChainBlock) {
  return entries.flatMap(({ hash: transactionHash, index, outcome }) =>
    outcome.calls.map(call => ({
      type: call.type === 'create' ? 'create' : 'call',
      action: {
        callType: call.type,
        from: call.from,
        to: call.to,
        value: toQuantity(call.value),
        gas: toQuantity(call.gas),
        input: call.input,
      },
      ...(call.error
        ? { error: call.error }
        : { result: { gasUsed: toQuantity(call.gasUsed), output: call.output } }),
      subtraces: call.children,
      traceAddress: call.place,
      transactionHash,
      transactionPosition: index,
      blockHash: hash,
      blockNumber: height,
    })),
  )
}

/** As Geth's "callTracer" does: each call holds those that it made. */
export function describeCallTree(calls: InnerCall[], [call, ...later] = calls): object {
  if (!call) return {}
  const inner = later.filter(
    ({ place }) =>
      place.length === call.place.length + 1 &&
      call.place.every((at, depth) => place[depth] === at),
  )
  return {
    type: call.type.toUpperCase(),
    from: call.from,
    to: call.to,
    value: toQuantity(call.value),
    gas: toQuantity(call.gas),
    gasUsed: toQuantity(call.gasUsed),
    input: call.input,
    output: call.output,
    ...(call.error && { error: call.error }),
    ...(inner.length > 0 && {
      calls: inner.map(one =>
        describeCallTree(calls, [one, ...later.slice(later.indexOf(one) + 1)]),
      ),
    }),
  }
}

const NO_BLOOM = `0x${'00'.repeat(256)}`
