import type { ChainOperation } from '#core/model/coin-api.ts'
import { isSameAddress, normalizeAptosAddress } from '../address.ts'
import { APT, toDate } from '../node/ask-node.ts'
import { toAsset } from '../token-assets.ts'
import { listStakingMoves, readBalanceChanges } from './balance-changes.ts'
import {
  effectiveSenderOf,
  feePayerOf,
  listRecipients,
  type TransactionRecord,
} from './transaction-record.ts'

/** All that the transactions did to the address: together, it is how the balance has changed. */
export const transactionsToGenericOperations = (
  address: string,
  transactions: TransactionRecord[],
): ChainOperation[] => transactions.flatMap(record => readOperations(record, address))

/** For storage that the transaction has freed. It may be more than the gas costs. */
function readRefund({ events }: TransactionRecord): bigint {
  const fee = events.find(({ type }) => type === '0x1::transaction_fee::FeeStatement')?.data
  return BigInt(String(fee?.storage_fee_refund_octas ?? 0))
}

function readOperations(record: TransactionRecord, address: string): ChainOperation[] {
  const { block } = record
  const fees = record.gas_used * record.gas_unit_price - readRefund(record)
  const feesPayer = normalizeAptosAddress(feePayerOf(record))
  const isSender = isSameAddress(record.sender, address)
  const isPaid = isSameAddress(feesPayer, address)
  const date = toDate(record.timestamp)
  const shared = {
    id: record.hash,
    senders: [normalizeAptosAddress(effectiveSenderOf(record))],
    recipients: listRecipients(record, address),
    details: {
      version: record.version,
      // Of another account it would stand for one of this account's own transactions.
      ...(isSender && { sequence: record.sequence_number }),
    },
    tx: {
      hash: record.hash,
      block: { height: Number(block.block_height), hash: block.block_hash, time: date },
      fees,
      ...(!isPaid && { feesPayer }),
      date,
      failed: !record.success,
    },
  }

  const changes = readBalanceChanges(record, address)
  const operations: ChainOperation[] = []
  const [staking, ...others] = listStakingMoves(record, address)
  if (staking) {
    // Staked coins still count: only the fee is gone.
    const paid = isPaid ? fees : 0n
    const value = staking.received > 0n ? staking.received + paid : paid
    const recipients = [normalizeAptosAddress(staking.pool)]
    const asset = { type: 'native' }
    const details = { ...shared.details, stakedAmount: String(staking.amount) }
    operations.push({ ...shared, details, type: staking.type, value, asset, recipients })
    const received = [staking, ...others].reduce((sum, move) => sum + move.received, 0n)
    changes.set(APT, (changes.get(APT) ?? 0n) + received)
  }
  for (const [id, change] of changes) {
    if (change === 0n) continue
    const type = change > 0n ? 'IN' : 'OUT'
    const value = change > 0n ? change : -change
    operations.push({ ...shared, type, value, asset: toAsset(id) })
  }
  const bearsFee = operations.some(({ type, asset }) => type !== 'IN' && asset.type === 'native')
  if (isPaid && !bearsFee) {
    operations.push({ ...shared, type: 'FEES', value: 0n, asset: { type: 'native' } })
  }
  return operations
}
