import { base64 } from '@scure/base'
import type { Asset, ChainOperation } from '#core/model/coin-api.ts'
import { BLOCK_SECONDS, stakingMemos } from '../config.ts'
import type { Move, TransactionRecord } from './records.ts'

const COIN: Asset = { type: 'native' }
/** It pays what staked coins earn. */
const REWARDS = '0.0.800'

/** Ten seconds count as a block, since the network has none. */
export function toBlock(timestamp: string): ChainOperation['tx']['block'] {
  const seconds = Number(timestamp)
  const height = Math.floor(seconds / BLOCK_SECONDS)
  return { height, hash: `${height}`, time: new Date(seconds * 1000) }
}

/** `acceptedAt` tells which token the account accepted at a time. */
export function toChainOperations(
  address: string,
  record: TransactionRecord,
  acceptedAt: ReadonlyMap<string, string>,
): ChainOperation[] {
  const { token_transfers, staking_reward_transfers } = record
  const tx = readTransaction(record)
  const isPayer = tx.feesPayer === address && tx.fees > 0n
  const reward = sumOf(staking_reward_transfers, address)
  const moves = withoutCosts(record, tx)
  const moved = sumOf(moves, address)
  const memo = readMemo(record)
  const { senders, recipients } = findSides(moves, record.node)
  const sides = { senders: senders.length > 0 ? senders : [tx.feesPayer ?? ''], recipients }
  const describe = (type: string, value: bigint, details: object = {}): ChainOperation => ({
    id: record.consensus_timestamp,
    type,
    value,
    asset: COIN,
    ...sides,
    tx,
    details: { ...(memo && { memo }), ...details },
  })

  const tokens = [...new Set(token_transfers.map(({ token_id }) => token_id))].flatMap(token => {
    const moves = token_transfers.filter(({ token_id }) => token_id === token)
    const change = sumOf(moves, address)
    if (change === 0n) return []
    const asset = { type: 'hts', assetReference: token }
    const type = change > 0n ? 'IN' : 'OUT'
    return [{ ...describe(type, abs(change)), asset, ...findSides(moves) }]
  })
  const coins = describeCoins()
  // It stands by itself, and comes also with what has failed.
  const rewards =
    reward > 0n
      ? [
          {
            ...describe('REWARD', reward),
            ...{ senders: [REWARDS], recipients: [address] },
            tx: { ...tx, failed: false },
          },
        ]
      : []
  return [...coins, ...tokens, ...rewards]

  function describeCoins(): ChainOperation[] {
    const own = isPayer ? findOwnKind(record, address, memo, moved) : undefined
    const token = acceptedAt.get(record.consensus_timestamp)
    if (own === 'ASSOCIATE_TOKEN' && token) return [describe(own, 0n, { associatedTokenId: token })]
    if (moved > 0n) {
      return [describe('IN', moved), ...(isPayer ? [describe('FEES', 0n)] : [])]
    }
    if (own) return [describe(own, -moved)]
    if (moved < 0n) return [describe(isIssuerFee() ? 'FEES' : 'OUT', -moved)]
    // Beside a token's transfer, the fee needs no entry.
    return isPayer && tokens.length === 0 ? [describe('FEES', 0n)] : []
  }

  /** What a token's issuer takes goes to others than the token. */
  function isIssuerFee(): boolean {
    const friends = tokens.flatMap(({ type, recipients }) => (type === 'OUT' ? recipients : []))
    return friends.length > 0 && !recipients.some(one => friends.includes(one))
  }
}

export function readTransaction(record: TransactionRecord): ChainOperation['tx'] {
  const { consensus_timestamp, transaction_hash, charged_tx_fee, transaction_id, result } = record
  const block = toBlock(consensus_timestamp)
  const [payer = ''] = transaction_id.split('-')
  return {
    hash: transaction_hash,
    block,
    fees: isCharged(record, payer) ? BigInt(charged_tx_fee) : 0n,
    feesPayer: payer,
    date: block.time,
    failed: result !== 'SUCCESS',
  }
}

/** What a contract has called stands by itself, and names a fee that its caller pays elsewhere. */
function isCharged(record: TransactionRecord, payer: string): boolean {
  const { transfers, staking_reward_transfers, node } = record
  const isTaken = transfers.some(
    ({ account, amount }) =>
      (account === node || feeAccounts.includes(account)) && BigInt(amount) > 0n,
  )
  return (
    isTaken && [...transfers, ...staking_reward_transfers].some(({ account }) => account === payer)
  )
}

/** What is not just a payment. The network does not say which node a stake went to. */
function findOwnKind(
  { name, entity_id }: TransactionRecord,
  address: string,
  memo: string | undefined,
  moved: bigint,
): string | undefined {
  if (name === 'TOKENASSOCIATE') return 'ASSOCIATE_TOKEN'
  if (name === 'CONTRACTCALL') return 'CONTRACT_CALL'
  if (name === 'CRYPTOUPDATEACCOUNT') {
    return (entity_id === address && stakingTypes.get(memo ?? '')) || 'UPDATE_ACCOUNT'
  }
  // The smallest payment there is brings the rewards.
  return memo === stakingMemos.claimReward && moved === -1n ? 'FEES' : undefined
}

const stakingTypes = new Map([
  [stakingMemos.delegate, 'DELEGATE'],
  [stakingMemos.undelegate, 'UNDELEGATE'],
  [stakingMemos.redelegate, 'REDELEGATE'],
])

const sumOf = (moves: Move[], address: string): bigint =>
  moves.reduce((sum, { account, amount }) => (account === address ? sum + BigInt(amount) : sum), 0n)

const abs = (value: bigint) => (value < 0n ? -value : value)

/** The network tells one change for each account, in which fees and rewards are lost. */
function withoutCosts(
  { transfers, staking_reward_transfers }: TransactionRecord,
  { fees, feesPayer }: ChainOperation['tx'],
): Move[] {
  return transfers.map(({ account, amount }) => {
    const reward = sumOf(staking_reward_transfers, account)
    return { account, amount: BigInt(amount) - reward + (account === feesPayer ? fees : 0n) }
  })
}

/** The network's own accounts: they get fees, and pay rewards. */
const feeAccounts = ['0.0.98', REWARDS, '0.0.801', '0.0.802']

function findSides(
  moves: Move[],
  node?: string | null,
): Pick<ChainOperation, 'senders' | 'recipients'> {
  const names = (isWanted: (amount: bigint) => boolean) => {
    const found = moves.filter(({ amount }) => isWanted(BigInt(amount)))
    const accounts = [...new Set(found.map(({ account }) => account))]
    return accounts.filter(account => account !== node && !feeAccounts.includes(account))
  }
  return { senders: names(amount => amount < 0n), recipients: names(amount => amount > 0n) }
}

function readMemo({ memo_base64 }: TransactionRecord): string | undefined {
  return memo_base64 ? new TextDecoder().decode(base64.decode(memo_base64)) : undefined
}
