import { hexToBytes } from '@noble/hashes/utils.js'
import { hashOf } from '../../services/hash.ts'
import {
  applyCertificate,
  type Coin,
  checkTransaction,
  type Pool,
  refuse,
  type Stake,
  sumCoins,
} from './chain-rules.ts'
import {
  type Output,
  type Place,
  type ReadTransaction,
  readTransaction,
  type Tokens,
} from './read-transaction.ts'

export type Transaction = Pick<ReadTransaction, 'hash' | 'fee' | 'certificates' | 'withdrawals'> & {
  inputs: Coin[]
  outputs: Output[]
  memo?: string
  receivedAt: number
  block?: Block
}
export type Block = { height: number; hash: string; time: number }

/** Milliseconds. */
const BLOCK_TIME = 20_000
/** Much longer on the real chain. */
const EPOCH = 3 * 60_000
/** Of what the stake earns in one of them. */
const REWARD_SHARE = 2000n

const keyOf = ({ txId, index }: Place) => `${txId}#${index}`

/** A chain of single coins. It takes what the real one would, and says why it refuses the rest. */
export function createCardanoChain(pools: Pool[]) {
  const coins = new Map<string, Coin>()
  const transactions: Transaction[] = []
  const stakes = new Map<string, Stake>()
  let block: Block = { height: 10_000_000, hash: hashOf('cardano start'), time: Date.now() }
  let epochEnd = Date.now() + EPOCH

  function close(): void {
    const height = block.height + 1
    block = { height, hash: hashOf(`cardano ${height}`), time: Date.now() }
    for (const transaction of transactions.filter(one => !one.block)) {
      transaction.block = block
      for (const input of transaction.inputs) coins.delete(keyOf(input))
      transaction.outputs.forEach((output, index) => {
        const coin = { ...output, txId: transaction.hash, index }
        coins.set(keyOf(coin), coin)
      })
      for (const [stakeKey, amount] of transaction.withdrawals) {
        const stake = stakes.get(stakeKey)
        if (stake) stake.rewards -= amount
      }
      for (const certificate of transaction.certificates) applyCertificate(stakes, certificate)
    }
  }

  const countStake = (stakeKey: string) =>
    sumCoins([...coins.values()].filter(({ address }) => address.endsWith(stakeKey)))

  /** Pays everybody who has a pool. */
  function endEpoch(): void {
    epochEnd = Date.now() + EPOCH
    for (const [stakeKey, stake] of stakes) {
      if (stake.poolId) stake.rewards += countStake(stakeKey) / REWARD_SHARE
    }
  }

  return {
    close,
    endEpoch,
    pools,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      const missed = Math.floor((Date.now() - block.time) / BLOCK_TIME)
      if (missed > 0) {
        const height = block.height + missed
        block = {
          height,
          hash: hashOf(`cardano ${height}`),
          time: block.time + missed * BLOCK_TIME,
        }
      }
      const isOverdue = ({ block, receivedAt }: Transaction) =>
        !block && Date.now() - receivedAt > BLOCK_TIME
      if (transactions.some(isOverdue)) close()
      if (Date.now() > epochEnd) endEpoch()
    },
    getBlock: (): Block => block,
    getStake: (stakeKey: string): Stake | undefined => stakes.get(stakeKey),
    /** Confirmed ones, with any of the payment keys, oldest first. */
    listTransactions(keys: string[]): (Transaction & { block: Block })[] {
      const isOwn = ({ address }: Output) => keys.includes(address.slice(2, 58))
      return transactions
        .filter((one): one is Transaction & { block: Block } => !!one.block)
        .filter(({ inputs, outputs }) => [...inputs, ...outputs].some(isOwn))
    },

    /** Coins out of nowhere. */
    mint(address: string, amount: bigint, tokens: Tokens = new Map()): void {
      transactions.push({
        hash: hashOf(`cardano mint ${transactions.length}`),
        inputs: [],
        outputs: [{ address, amount, tokens }],
        fee: 0n,
        certificates: [],
        withdrawals: new Map(),
        receivedAt: Date.now(),
      })
      close()
    },
    /** A stake key that others have registered, or this wallet long ago. */
    addStake: (stakeKey: string, stake: Stake) => stakes.set(stakeKey, stake),

    accept(signed: string): string {
      const read = readTransaction(hexToBytes(signed))
      const taken = new Set(
        transactions.filter(({ block }) => !block).flatMap(({ inputs }) => inputs.map(keyOf)),
      )
      const inputs = read.inputs.map(place => {
        const coin = coins.get(keyOf(place))
        if (!coin || taken.has(keyOf(place))) refuse('BadInputsUTxO: an input is spent')
        taken.add(keyOf(place))
        return coin
      })
      checkTransaction(read, inputs, stakes, pools)
      const { hash, fee, outputs, certificates, withdrawals, memo } = read
      const parts = { hash, fee, inputs, outputs, certificates, withdrawals }
      transactions.push({ ...parts, memo: memo.text, receivedAt: Date.now() })
      return hash
    },
  }
}

export type CardanoChain = ReturnType<typeof createCardanoChain>
