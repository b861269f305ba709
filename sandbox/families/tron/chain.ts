import { utils } from 'tronweb'
import { hashOf } from '../../services/hash.ts'
import { type ReadTransaction, readRaw } from './read-transaction.ts'
import { type Effects, Refusal, runContract } from './run-contract.ts'
import { FREE_BANDWIDTH, getLimit, prices, type State, type TronAccount } from './state.ts'

export type Entry = {
  transaction: ReadTransaction
  effects: Effects
  fee: number
  height: number
  time: number
}
export type Block = { height: number; id: string; time: number }

/** By the end of its id, this is the chain that people mean. */
const firstBlock: Block = { height: 0, id: '2b6653dc'.padStart(64, '0'), time: 1_529_891_469_000 }

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 3000

/** Accounts, stakes, votes and tokens, with a block for what has come since the last one. */
export function createTronChain(opening: State) {
  let current = opening
  let confirmed = structuredClone(opening)
  const blocks: Block[] = []
  const entries: Entry[] = []
  let waiting: Entry[] = []

  function close(): void {
    const height = blocks.length + 1
    const time = Date.now()
    const id = height.toString(16).padStart(16, '0') + hashOf(`block ${height}`).slice(16)
    blocks.push({ height, id, time })
    entries.push(...waiting.map(entry => ({ ...entry, height, time })))
    waiting = []
    confirmed = structuredClone(current)
  }

  const findEntry = (hash: string) =>
    [...entries, ...waiting].find(({ transaction }) => transaction.hash === hash)

  /** On a copy, since what fails changes nothing but what it costs. */
  function run(transaction: ReadTransaction, size: number): void {
    const { value, feeLimit, memo } = transaction
    let state = structuredClone(current)
    let effects = runContract(state, transaction)
    let { energy = 0 } = effects
    if (energy * prices.getEnergyFee > feeLimit) {
      effects = { failure: 'OUT_OF_ENERGY' }
      energy = feeLimit / prices.getEnergyFee
    }
    if (effects.failure) state = structuredClone(current)
    const account = state.accounts.get(value.owner_address)
    if (!account) throw new Error('who pays has an account')
    const bytes = payForBytes(account, size, effects.isNewAccount)
    const fee = bytes + payForEnergy(account, energy) + (memo ? prices.getMemoFee : 0)
    if (account.balance < fee) {
      throw new Refusal('BANDWITH_ERROR', 'Account resource insufficient error.')
    }
    account.balance -= fee
    current = state
    waiting.push({ transaction, effects, fee, height: 0, time: 0 })
  }

  return {
    close,
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - (blocks.at(-1)?.time ?? 0) > BLOCK_TIME) close()
    },
    state: () => confirmed,
    getBlock: (height = blocks.length) => (height === 0 ? firstBlock : blocks[height - 1]),
    listEntries: () => entries,
    findEntry,

    /** Of somebody whose device is not here: it costs nothing. */
    pay(transaction: ReadTransaction): void {
      const effects = runContract(current, transaction)
      waiting.push({ transaction, effects, fee: 0, height: 0, time: 0 })
    },

    lendEnergy(address: string, amount: number): void {
      const account = current.accounts.get(address)
      if (account) account.rentedEnergy += amount
    },

    submit(raw: string, signature: string, size: number): string {
      const transaction = readRaw(raw)
      const { hash, value, expiration, blockBytes, blockHash } = transaction
      const signer = utils.address.fromHex(utils.crypto.ecRecover(hash, signature))
      if (signer !== value.owner_address) {
        throw new Refusal('SIGERROR', 'Validate signature error: not contained of permission')
      }
      if (findEntry(hash)) throw new Refusal('DUP_TRANSACTION_ERROR', 'Dup transaction.')
      if (expiration <= Date.now() || expiration > Date.now() + 24 * 3_600_000) {
        throw new Refusal('TRANSACTION_EXPIRATION_ERROR', 'Transaction expired')
      }
      if (!blocks.some(({ id }) => id.slice(12, 32) === blockBytes + blockHash)) {
        throw new Refusal('TAPOS_ERROR', 'Tapos check error.')
      }
      run(transaction, size + 64)
      return hash
    },
  }
}

export type TronChain = ReturnType<typeof createTronChain>

/** All bytes come from one source, or each is paid for. A new account never takes the free ones. */
function payForBytes(account: TronAccount, size: number, isNewAccount = false): number {
  const { used } = account
  const opening = isNewAccount ? prices.getCreateNewAccountFeeInSystemContract : 0
  if (used.BANDWIDTH + size <= getLimit(account, 'BANDWIDTH')) {
    used.BANDWIDTH += size
    return opening
  }
  if (isNewAccount) return opening + prices.getCreateAccountFee
  if (used.free + size <= FREE_BANDWIDTH) {
    used.free += size
    return 0
  }
  return size * prices.getTransactionFee
}

function payForEnergy(account: TronAccount, energy: number): number {
  const free = Math.min(energy, getLimit(account, 'ENERGY') - account.used.ENERGY)
  account.used.ENERGY += free
  return (energy - free) * prices.getEnergyFee
}
