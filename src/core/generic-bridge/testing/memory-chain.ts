import type { Asset, Balance, ChainOperation, CoinApi } from '#core/model/coin-api.ts'
import { createBaseCoinApi } from '../coin-api-defaults.ts'

// A chain for tests: it lists what it was given, in pages of any size, and can break off.

export const OWNER = '0x1000000000000000000000000000000000000001'
export const OTHER = '0x2000000000000000000000000000000000000002'
export const TOKEN: Asset = { type: 'erc20', assetReference: '0xaa' }
const COIN: Asset = { type: 'native' }

export type MemoryTransaction = {
  coin?: { type: 'IN' | 'OUT'; amount: number }
  token?: { type: 'IN' | 'OUT'; amount: number }
  internal?: number
  fee: number
  failed: boolean
}

/** Wide enough for a few blocks to reach beyond what a sync reads again. */
const BLOCK_DISTANCE = 45

export class MemoryChain {
  height = 1000
  pageSize = 10
  /** How many more pages are served before one fails. */
  pagesLeft = Number.POSITIVE_INFINITY
  private items: ChainOperation[] = []
  private branch = 0

  mine(transactions: MemoryTransaction[]): void {
    this.height += BLOCK_DISTANCE
    const { height, time } = this
    const block = { height, hash: `block-${height}-${this.branch}`, time }
    transactions.forEach((transaction, index) => {
      const hash = `tx${this.branch}x${this.height}x${index}`
      this.items.push(...list(transaction, hash, block))
    })
  }

  get time(): Date {
    return new Date(Date.UTC(2024, 0, 1) + this.height * 60_000)
  }

  /** Another branch wins: the newest blocks are gone. */
  rollBack(height: number): void {
    this.height = height
    this.branch += 1
    this.items = this.items.filter(({ tx }) => tx.block.height <= this.height)
  }

  /** Straight from the movements, without the notion of an operation. */
  balance(asset: Asset): bigint {
    const isCoin = asset.type === 'native'
    const fees = new Map<string, bigint>()
    let balance = 0n
    for (const { tx, type, value, senders, ...item } of this.items) {
      if (isCoin && senders.includes(OWNER) && !item.details?.internal) fees.set(tx.hash, tx.fees)
      if (tx.failed || item.asset.type !== asset.type) continue
      if (type === 'IN') balance += value
      if (type === 'OUT') balance -= value
    }
    return [...fees.values()].reduce((rest, fee) => rest - fee, balance)
  }

  readonly api: CoinApi = {
    ...createBaseCoinApi(),
    lastBlock: () => ({ height: this.height, hash: `block-${this.height}`, time: new Date() }),
    getBalance: (): Balance[] => {
      const token = this.items.some(({ asset }) => asset === TOKEN)
      return [
        { value: this.balance(COIN), asset: COIN },
        ...(token ? [{ value: this.balance(TOKEN), asset: TOKEN }] : []),
      ]
    },
    listOperations: async (_context, _address, { minHeight, cursor = '0' }) => {
      if (this.pagesLeft-- <= 0) throw new Error('The connection broke')
      const from = Number(cursor)
      const listed = this.items.filter(({ tx }) => tx.block.height >= minHeight).reverse()
      const to = from + this.pageSize
      return {
        items: listed.slice(from, to),
        next: to < listed.length ? String(to) : undefined,
      }
    },
  }
}

function list(
  { coin, token, internal, fee, failed }: MemoryTransaction,
  hash: string,
  block: ChainOperation['tx']['block'],
): ChainOperation[] {
  const tx = { hash, block, fees: BigInt(fee), date: block.time, failed }
  const movement = (asset: Asset, type: 'IN' | 'OUT', amount: number): ChainOperation => ({
    id: `${hash}-${asset.type}-${type}`,
    type,
    value: BigInt(amount),
    asset,
    senders: [type === 'OUT' ? OWNER : OTHER],
    recipients: [type === 'OUT' ? OTHER : OWNER],
    tx,
  })
  return [
    ...(coin ? [movement(COIN, coin.type, coin.amount)] : []),
    ...(token ? [movement(TOKEN, token.type, token.amount)] : []),
    ...(internal
      ? [{ ...movement(COIN, 'IN', internal), id: `${hash}-internal`, details: { internal: true } }]
      : []),
  ]
}
