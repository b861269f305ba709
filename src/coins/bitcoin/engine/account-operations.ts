import { BigNumber } from '#core/amounts/big-number.ts'
import type { Operation, OperationType } from '#core/model/operation.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import type { ExplorerTransaction } from '../node/explorer-protocol.ts'
import { listAddresses, sumOf } from '../node/transaction-totals.ts'
import type { BitcoinOperationExtra } from '../operation-extra.ts'
import { listInputKeys, listTransactions } from './wallet-transactions.ts'
import {
  type AddressRecord,
  CHANGE_BRANCH,
  indexAddresses,
  type XpubEngine,
} from './xpub-engine.ts'

/** The account's history, newest first. */
export function listOperations(engine: XpubEngine, accountId: string): Operation[] {
  const addresses = indexAddresses(engine)
  return listTransactions(engine)
    .map(transaction => toOperation(transaction, accountId, addresses))
    .sort((one, other) => other.date.getTime() - one.date.getTime())
}

export function toOperation(
  transaction: ExplorerTransaction,
  accountId: string,
  addresses: Map<string, AddressRecord>,
): Operation {
  const { id: hash, block, received_at, fees, inputs, outputs } = transaction
  const isOwn = ({ address = '' }) => addresses.has(address)
  const lost = sumOf(inputs.filter(isOwn)) - sumOf(outputs.filter(isOwn))
  const type = typeOf(lost, BigInt(fees))
  const recipients = outputs.filter(
    type === 'IN' ? isOwn : ({ address = '' }) => addresses.get(address)?.account !== CHANGE_BRANCH,
  )
  const extra: BitcoinOperationExtra = { inputs: listInputKeys(transaction) }
  return {
    id: encodeOperationId(accountId, hash, type),
    hash,
    type,
    accountId,
    date: new Date(block?.time ?? received_at),
    value: new BigNumber(String(lost < 0n ? -lost : lost)),
    fee: new BigNumber(fees),
    senders: listAddresses(inputs),
    recipients: listAddresses(recipients),
    blockHeight: block?.height ?? null,
    blockHash: block?.hash ?? null,
    extra,
  }
}

/** Coins that only moved within the account cost their fee. */
function typeOf(lost: bigint, fee: bigint): OperationType {
  if (lost < 0n) return 'IN'
  return lost > fee ? 'OUT' : 'FEES'
}
