import { z } from 'zod'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import { chooseTokens } from '#core/crypto-assets/choose-tokens.ts'
import type { Asset, ChainOperation, PageOptions } from '#core/model/coin-api.ts'
import type { Operation } from '#core/model/operation.ts'
import { ifTold } from '#core/network/if-told.ts'
import { readRecords } from '#core/network/read-records.ts'
import { encodeOperationId } from '#core/operations/operation-id.ts'
import { BLOCK_SECONDS } from '../config.ts'
import { type AccountRecord, fetchRecentAccount } from '../node/accounts.ts'
import { askMirror } from '../node/mirror-node.ts'
import { fetchTransferLogs, type TransferLog } from '../node/transfer-logs.ts'
import { readTransaction } from './chain-operations.ts'
import { type TransactionRecord, transactionRecord } from './records.ts'

/** In seconds: each week that is looked through takes two questions. */
const LONGEST_LOOK_BACK = 13 * 7 * 24 * 3600

/** The transfers of tokens that live in contracts. The network does not list them with an account. */
export async function listTransferLogs(
  address: string,
  minHeight: number,
  knownAssets: readonly Asset[],
): Promise<TransferLog[]> {
  const account = await fetchRecentAccount(address)
  if (!account?.evm_address) return []
  const start = findStart(account, minHeight)
  const logs = await fetchTransferLogs(account.evm_address.toLowerCase(), start)
  const contracts = [...new Set(logs.map(({ address }) => address))]
  const isWanted = chooseTokens('hedera', knownAssets)
  const wanted = await mapWithConcurrencyLimit(4, contracts, contract =>
    isWanted(contract.toLowerCase()),
  )
  return logs.filter(log => wanted[contracts.indexOf(log.address)])
}

/** At the beginning of a day, so that the same questions are not asked anew each time. */
function findStart({ created_timestamp }: AccountRecord, minHeight: number): number {
  const day = 24 * 3600
  const earliest = Math.floor((Date.now() / 1000 - LONGEST_LOOK_BACK) / day) * day
  const first = minHeight > 0 ? minHeight * BLOCK_SECONDS : Number(created_timestamp ?? 0)
  return Math.max(earliest, Math.floor(first))
}

export async function listContractTransfers(
  address: string,
  { minHeight, knownAssets = [] }: Pick<PageOptions, 'minHeight' | 'knownAssets'>,
): Promise<ChainOperation[]> {
  const logs = await listTransferLogs(address, minHeight, knownAssets)
  const own = (await fetchRecentAccount(address))?.evm_address?.toLowerCase()
  const toName = (topic = '') => {
    const evmAddress = `0x${topic.slice(-40).toLowerCase()}`
    return evmAddress === own ? address : toAccountId(evmAddress)
  }
  const toOperation = async (log: TransferLog): Promise<ChainOperation[]> => {
    const { topics, data, address: contract, timestamp, index } = log
    const { record, gas } = await fetchCall(timestamp)
    const [, sender, recipient] = topics.map(toName)
    return [
      {
        id: `${timestamp} ${index}`,
        type: sender === address ? 'OUT' : 'IN',
        senders: sender ? [sender] : [],
        recipients: recipient ? [recipient] : [],
        value: BigInt(data),
        asset: { type: 'erc20', assetReference: contract.toLowerCase() },
        tx: readTransaction(record),
        details: gas,
      },
    ]
  }
  return readRecords('hedera', logs, toOperation, 4)
}

/** Who pays with a token calls its contract, and spends no more coins than the fee. */
export function nameTokenPayments(accountId: string, operations: Operation[]): Operation[] {
  const payments = operations.filter(({ type, extra }) => type === 'OUT' && extra.assetReference)
  const hashes = new Set(payments.map(({ hash }) => hash))
  return operations.map(operation => {
    const { type, hash, value, fee } = operation
    if (type !== 'CONTRACT_CALL' || !hashes.has(hash) || !value.eq(fee)) return operation
    return { ...operation, type: 'FEES', id: encodeOperationId(accountId, hash, 'FEES') }
  })
}

type Call = { record: TransactionRecord; gas: Record<string, number | null> }

/** No two transactions have the same time. */
const fetchCall = createAsyncCache(
  async (timestamp: string): Promise<Call> => {
    const { transactions } = transactionsAnswer.parse(
      await askMirror('transactions', { timestamp }),
    )
    const [record] = transactions
    const path = `contracts/results/${record.transaction_id}`
    const result = await ifTold(askMirror(path))
    const { gas_consumed, gas_limit, gas_used } = callResult.parse(result)
    return {
      record,
      gas: { gasConsumed: gas_consumed, gasLimit: gas_limit, gasUsed: gas_used },
    }
  },
  timestamp => timestamp,
)

const transactionsAnswer = z.object({ transactions: z.tuple([transactionRecord], z.unknown()) })

/** Only shown beside a payment. */
const gas = z.number().nullable().catch(null)
const callResult = z
  .object({ gas_consumed: gas, gas_limit: gas, gas_used: gas })
  .catch({ gas_consumed: null, gas_limit: null, gas_used: null })

/** Addresses that begin with many zeros hold the number of an account. */
function toAccountId(evmAddress: string): string {
  const [, number] = /^0x0{24}([\da-f]{16})$/.exec(evmAddress) ?? []
  return number ? `0.0.${BigInt(`0x${number}`)}` : evmAddress
}
