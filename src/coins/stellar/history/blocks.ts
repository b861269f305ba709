import { groupBy } from '#core/collections/group-by.ts'
import type {
  Asset,
  Block,
  BlockOperation,
  BlockTransaction,
  CoinApiContext,
} from '#core/model/coin-api.ts'
import { COIN, readAsset, toStroops } from '../assets.ts'
import { fetchLedger } from '../node/ledgers.ts'
import { fetchLedgerOperations, type OperationRecord } from '../node/records.ts'
import { readMemo } from './chain-operations.ts'

/** What the payments of one ledger moved. */
export async function getBlock(context: CoinApiContext, height: number): Promise<Block> {
  const [info, steps] = await Promise.all([
    fetchLedger(context, height, 'getBlock'),
    fetchLedgerOperations(context, height),
  ])
  const transactions = groupBy(steps, ({ transaction }) => transaction.hash)
  return { info, transactions: [...transactions.values()].map(toBlockTransaction) }
}

function toBlockTransaction(steps: OperationRecord[]): BlockTransaction {
  const [first] = steps as [OperationRecord, ...OperationRecord[]]
  const { hash, fee_charged: fees, fee_account, source_account } = first.transaction
  const failed = !first.transaction_successful
  return {
    hash,
    failed,
    fees,
    feesPayer: fee_account ?? source_account,
    operations: failed ? [] : steps.flatMap(listMovements),
  }
}

type Part = { asset: Asset; amount: bigint }

function listMovements(step: OperationRecord): BlockOperation[] {
  const { type, source_account } = step
  const from = step.from ?? step.funder ?? source_account
  const to = step.to_muxed ?? step.to ?? step.account ?? ''
  const move = (sent: Part, received = sent): BlockOperation[] => [
    { type: 'transfer', address: from, peer: to, ...sent, amount: -sent.amount },
    { type: 'transfer', address: to, peer: from, ...received },
  ]
  switch (type) {
    case 'create_account':
      return move({ asset: COIN, amount: toStroops(step.starting_balance) })
    case 'payment':
      return move(readReceived(step))
    // One asset leaves, and another one may arrive.
    case 'path_payment_strict_send':
    case 'path_payment_strict_receive':
      return move(readSent(step), readReceived(step))
    case 'change_trust':
      return [describeTrust(step)]
    default:
      return []
  }
}

const readReceived = (step: OperationRecord): Part => ({
  asset: readAsset(step),
  amount: toStroops(step.amount),
})

const readSent = (step: OperationRecord): Part => ({
  asset: readAsset({
    asset_type: step.source_asset_type,
    asset_code: step.source_asset_code,
    asset_issuer: step.source_asset_issuer,
  }),
  amount: toStroops(step.source_amount),
})

function describeTrust(step: OperationRecord): BlockOperation {
  const { source_account, limit, asset_code, transaction } = step
  const memo = readMemo(transaction)
  const sequence = transaction.source_account_sequence
  return {
    type: 'other',
    address: source_account,
    asset: COIN,
    ledgerOpType: toStroops(limit ?? '0') > 0n ? 'OPT_IN' : 'OPT_OUT',
    ...(asset_code && { assetCode: asset_code }),
    ...(memo && { memo }),
    ...(sequence && { sequence }),
  }
}
