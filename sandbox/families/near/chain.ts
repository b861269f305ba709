import { decodeSignedTransaction } from '@near-js/transactions'
import { ed25519 } from '@noble/curves/ed25519.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { hexToBytes } from '@noble/hashes/utils.js'
import { base58 } from '@scure/base'
import { type ChainEntry, createAccountChain } from '../../account-chain.ts'
import { hashOf } from '../../services/hash.ts'
import { countGas } from './costs.ts'
import { describeTransaction, type NearTransaction } from './read-transaction.ts'

export type Entry = Pick<NearTransaction, 'signerId' | 'receiverId' | 'deposit'> & {
  nonce: bigint
  method?: string | undefined
  amount: bigint
  fee: bigint
  isFailed: boolean
  /** What a contract sends: no transaction of anybody's. */
  isReceipt?: boolean
  time: number
}

export type PoolAccount = { staked: bigint; unstaked: bigint; freeAt: number }

/** After its first payment, an account's key begins with it. */
const FIRST_NONCE = 163_000_000_000_000n
export const VALIDITY = 86_400
/** Four epochs, in milliseconds. */
export const UNSTAKING_TIME = 48 * 60 * 60 * 1000

/** Why a node does not take a transaction, by the chain's name. */
export class InvalidTransaction extends Error {}

/** Accounts with one key each, and staking pools that pay no rewards. */
export function createNearChain(pools: string[]) {
  const chain = createAccountChain<Entry>({
    'bank.near': 10n ** 34n,
    ...Object.fromEntries(pools.map(pool => [pool, 0n])),
  })

  const listCalls = (owner: string, pool: string, entries: ChainEntry<Entry>[]) =>
    entries
      .map(({ transaction }) => transaction)
      .filter(one => one.signerId === owner && one.receiverId === pool && !one.isFailed)

  const listConfirmed = (owner: string, height = Infinity) =>
    chain
      .listEntries(owner)
      .filter(({ block }) => block.height <= height)
      .toReversed()

  /** What the pool owes the account after its calls so far. */
  function readPool(calls: Entry[]): PoolAccount {
    let [staked, unstaked, freeAt] = [0n, 0n, 0]
    for (const { method, amount, deposit, time } of calls) {
      if (method === 'deposit_and_stake') staked += deposit
      if (method === 'unstake' || method === 'unstake_all') {
        const part = method === 'unstake' ? amount : staked
        staked -= part
        unstaked += part
        // There is one clock for all of it.
        freeAt = time + UNSTAKING_TIME
      }
      if (method === 'withdraw') unstaked -= amount
      if (method === 'withdraw_all') unstaked = 0n
    }
    return { staked, unstaked, freeAt }
  }

  const getNonce = (address: string, entries: ChainEntry<Entry>[]) =>
    entries.reduce(
      (latest, { transaction: { signerId, nonce } }) =>
        signerId === address && nonce > latest ? nonce : latest,
      FIRST_NONCE,
    )

  /** Gives what a withdrawal brings. */
  function runPool({ signerId, receiverId, method, amount }: NearTransaction): bigint {
    const entries = [...listConfirmed(signerId), ...chain.listWaiting()]
    const { staked, unstaked, freeAt } = readPool(listCalls(signerId, receiverId, entries))
    const isFree = Date.now() >= freeAt
    if (method === 'deposit_and_stake' || method === 'unstake_all') return 0n
    if (method === 'unstake' && amount <= staked) return 0n
    if (method === 'withdraw' && isFree && amount <= unstaked) return amount
    if (method === 'withdraw_all' && isFree) return unstaked
    throw new Error(`${method} ${amount} fails`)
  }

  function check(bytes: Uint8Array): { hash: string; transaction: NearTransaction } {
    const { transaction: decoded, signature } = decodeSignedTransaction(bytes)
    const transaction = describeTransaction(decoded)
    const digest = sha256(bytes.slice(0, -65))
    const { signerId, key, nonce, blockHash } = transaction
    const signed = Uint8Array.from(signature.ed25519Signature?.data ?? [])
    if (!ed25519.verify(signed, digest, hexToBytes(key))) {
      throw new InvalidTransaction('InvalidSignature')
    }
    if (key !== signerId) throw new InvalidTransaction('InvalidAccessKeyError')
    if (nonce <= getNonce(signerId, [...chain.listEntries(signerId), ...chain.listWaiting()])) {
      throw new InvalidTransaction('InvalidNonce')
    }
    const block = findBlock(blockHash)
    if (!block || block.height + VALIDITY < chain.openHeight()) {
      throw new InvalidTransaction('Expired')
    }
    return { hash: base58.encode(digest), transaction }
  }

  function findBlock(hash: string) {
    for (let height = chain.openHeight() - 1; height > 0; height--) {
      const block = chain.getBlock(height)
      if (block?.hash === hash) return block
    }
  }

  return {
    ...chain,
    findBlock,
    getNonce: (address: string) => getNonce(address, chain.listEntries(address)),
    getPoolAccount: (owner: string, pool: string, height?: number) =>
      readPool(listCalls(owner, pool, listConfirmed(owner, height))),
    listPools: (owner: string) =>
      pools.filter(pool => listCalls(owner, pool, listConfirmed(owner)).length > 0),

    submit(bytes: Uint8Array): string {
      const { hash, transaction } = check(bytes)
      const { signerId, receiverId, method, amount, deposit, nonce } = transaction
      const isNew = !chain.getCurrentAccount(receiverId)
      const { held, burnt } = countGas(transaction, isNew)
      const balance = chain.getCurrentAccount(signerId)?.balance ?? 0n
      if (balance < deposit + held) throw new InvalidTransaction('NotEnoughBalance')

      let back = 0n
      let isFailed = isNew && receiverId.includes('.')
      try {
        if (method) back = runPool(transaction)
      } catch {
        isFailed = true
      }
      const time = Date.now()
      const entry = { signerId, receiverId, method, amount, deposit, nonce, time }
      chain.accept({
        hash,
        transaction: { ...entry, fee: burnt, isFailed },
        sender: signerId,
        recipient: receiverId,
        fee: burnt,
        amount: isFailed ? 0n : deposit,
      })
      if (back > 0n) payFrom(receiverId, signerId, back, hashOf(hash))
      return hash
    },

    pay: (recipient: string, amount: bigint) =>
      payFrom('bank.near', recipient, amount, hashOf(`${recipient} ${amount}`)),
  }

  function payFrom(sender: string, recipient: string, amount: bigint, hash: string): void {
    const [deposit, isReceipt] = [amount, sender !== 'bank.near']
    const rest = { nonce: 0n, fee: 0n, isFailed: false, isReceipt, time: Date.now() }
    chain.accept({
      hash: base58.encode(hexToBytes(hash)),
      transaction: { signerId: sender, receiverId: recipient, amount, deposit, ...rest },
      sender,
      recipient,
      fee: 0n,
      amount,
    })
  }
}

export type NearChain = ReturnType<typeof createNearChain>
