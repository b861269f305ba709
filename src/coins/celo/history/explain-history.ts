import { decodeFunctionData, type Hex } from 'viem'
import { skipRefusal } from '#coins/evm/staking/contracts/read-contract.ts'
import type { FeeTools as EvmTools } from '#coins/evm/transaction/prepare-call.ts'
import { mapWithConcurrencyLimit } from '#core/async/concurrency.ts'
import type { ChainOperation } from '#core/model/coin-api.ts'
import type { OperationType } from '#core/model/operation.ts'
import { accountsAbi, type CoreContracts, electionAbi, lockedGoldAbi } from '../node/contracts.ts'
import { toTokenUnits } from '../node/fee-currencies.ts'
import { getSentTransaction, type SentTransaction } from '../node/sent-transaction.ts'

/** Questions that start together travel together. */
const QUESTIONS_AT_ONCE = 300

/**
 * What explorers do not tell: which token paid a fee, and what was done with locked CELO. While the node does
 * not answer, a payment stays as the explorer tells it.
 */
export async function explainHistory(
  { config, logger }: EvmTools,
  contracts: CoreContracts,
  address: string,
  items: ChainOperation[],
): Promise<ChainOperation[]> {
  const isOwn = (other = '') => other.toLowerCase() === address.toLowerCase()
  const sent = items.filter(({ tx }) => isOwn(tx.feesPayer)).map(({ tx }) => tx.hash)
  const hashes = [...new Set(sent)]
  const untold = new Set<string>()
  // A node that is behind the explorer will know them at the next sync, which reads the newest again.
  const found = await mapWithConcurrencyLimit(QUESTIONS_AT_ONCE, hashes, hash => {
    const reading = getSentTransaction(config, hash)
    return skipRefusal(reading, logger, 'unknown transaction', { hash }).catch(error => {
      untold.add(hash)
      logger('celo', 'a transaction cannot be explained', { hash, error })
      return undefined
    })
  })
  const transactions = new Map(hashes.map((hash, index) => [hash, found[index]]))
  return readCoinTokens(items, config.nativeContracts)
    .filter(item => !isUnlockedCoin(item, contracts))
    .map(readFailedTransfer)
    .map(item => {
      if (untold.has(item.tx.hash)) return { ...item, isUnfinished: true }
      const transaction = transactions.get(item.tx.hash)
      if (!transaction) return item
      return explainFee(explainCall(item, transaction, contracts), transaction)
    })
}

/** CELO is also a token of its own. What moved as one are coins, which some explorers tell twice. */
function readCoinTokens(items: ChainOperation[], nativeContracts: string[] = []): ChainOperation[] {
  const isCoinToken = ({ asset: { assetReference = '' } }: ChainOperation) =>
    nativeContracts.some(contract => isSame(contract, assetReference))
  const describe = ({ tx, type, value }: ChainOperation) => `${tx.hash} ${type} ${value}`
  const coins = new Set(items.filter(({ asset }) => asset.type === 'native').map(describe))
  return items
    .filter(item => !isCoinToken(item) || !coins.has(describe(item)))
    .map(item => (isCoinToken(item) ? { ...item, asset: { type: 'native' }, details: {} } : item))
}

/** The balance holds locked coins, too: coming back changes nothing. */
function isUnlockedCoin({ asset, senders }: ChainOperation, { lockedGold }: CoreContracts) {
  return asset.type === 'native' && senders.some(sender => isSame(sender, lockedGold))
}

/** Tokens that a failed transaction moved have paid its fee, and are gone. */
const readFailedTransfer = (item: ChainOperation): ChainOperation =>
  item.asset.type === 'native' ? item : { ...item, tx: { ...item.tx, failed: false } }

function explainFee(item: ChainOperation, { feeCurrency }: SentTransaction): ChainOperation {
  if (!feeCurrency) return item
  const fees = toTokenUnits(item.tx.fees, feeCurrency)
  return {
    ...item,
    tx: { ...item.tx, fees },
    details: { ...item.details, feeCurrencyAddress: feeCurrency },
  }
}

type Explained = { type: OperationType; amount?: bigint; group?: string }

function explainCall(
  item: ChainOperation,
  { input }: SentTransaction,
  contracts: CoreContracts,
): ChainOperation {
  const [callee = ''] = item.recipients
  const isCall = item.asset.type === 'native' && !item.details?.internal && !item.tx.failed
  if (!isCall || !input || !Object.values(contracts).some(one => isSame(one, callee))) return item
  const call = readStakingCall(input as Hex, item.value)
  if (!call) return item
  const { type, amount, group } = call
  return {
    ...item,
    type,
    value: amount ?? 0n,
    ...(group && { recipients: [group] }),
    details: {
      ...item.details,
      ...(amount !== undefined && { celoOperationValue: amount }),
      ...(group && { celoSourceValidator: group }),
    },
  }
}

function readStakingCall(data: Hex, value: bigint): Explained | undefined {
  let call: ReturnType<typeof decode>
  try {
    call = decode(data)
  } catch {
    // These contracts can do more than staking.
    return undefined
  }
  switch (call.functionName) {
    case 'createAccount':
      return { type: 'REGISTER' }
    case 'lock':
      return { type: 'LOCK', amount: value }
    case 'unlock':
      return { type: 'UNLOCK', amount: call.args[0] }
    case 'withdraw':
      return { type: 'WITHDRAW' }
    case 'vote':
      return { type: 'VOTE', group: call.args[0], amount: call.args[1] }
    case 'activate':
      return { type: 'ACTIVATE', group: call.args[0] }
    case 'revokePending':
    case 'revokeActive':
      return { type: 'REVOKE', group: call.args[0], amount: call.args[1] }
  }
  return undefined
}

const abi = [...accountsAbi, ...lockedGoldAbi, ...electionAbi]
const decode = (data: Hex) => decodeFunctionData({ abi, data })

const isSame = (one: string, other: string) => one.toLowerCase() === other.toLowerCase()
