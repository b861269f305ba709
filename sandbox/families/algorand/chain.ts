import { ed25519 } from '@noble/curves/ed25519.js'
import { base64 } from '@scure/base'
import {
  decodeSignedTransaction,
  encodeMsgpack,
  makeAssetTransferTxnWithSuggestedParamsFromObject,
  makePaymentTxnWithSuggestedParamsFromObject,
  mnemonicFromSeed,
  mnemonicToSecretKey,
  type Transaction,
} from 'algosdk'

type Holder = {
  /** In microALGO. */
  coins: bigint
  /** Those that come with the account's next transaction. */
  rewards: bigint
  /** What it has of each asset that it accepts. */
  assets: Map<string, bigint>
  /** Another key that owns it. */
  owner?: string
}

export type Entry = { id: string; transaction: Transaction; round: number; time: Date } & {
  senderRewards: bigint
  receiverRewards: bigint
}

/** Shorter than the real ones, so that nobody has to wait. In milliseconds. */
const ROUND_TIME = 1000
const FIRST_ROUND = 46_000_000

export const MIN_FEE = 1000n
const BASE_RESERVE = 100_000n
export const genesis = {
  genesisID: 'mainnet-v1.0',
  genesisHash: base64.decode('wGHE2Pwdvd7S12BL5FaOP20EGYesN73ktiC1qzkkit8='),
}

const emptyHolder = (): Holder => ({ coins: 0n, rewards: 0n, assets: new Map() })

export const getReserve = ({ assets }: Holder): bigint => BASE_RESERVE * BigInt(1 + assets.size)

/** Coins and assets, all of which come from the bank. Rounds pass with the clock. */
export function createAlgorandChain() {
  const bank = mnemonicToSecretKey(mnemonicFromSeed(new Uint8Array(32).fill(9)))
  const bankAddress = String(bank.addr)
  const startedAt = Date.now()
  let current = new Map<string, Holder>([[bankAddress, { ...emptyHolder(), coins: 10n ** 15n }]])
  let confirmed = structuredClone(current)
  let skipped = 0
  let waiting: Entry[] = []
  const entries: Entry[] = []

  const getRound = () =>
    FIRST_ROUND + skipped + Math.max(0, Math.floor((Date.now() - startedAt) / ROUND_TIME))

  /** Before each question: what waited for the next round is in it by now. */
  const keepTime = (): number => {
    const round = getRound()
    if (waiting.some(entry => entry.round <= round)) {
      entries.push(...waiting)
      waiting = []
      confirmed = structuredClone(current)
    }
    return round
  }

  /** The same chain with the transaction, or the node's reason against it. */
  const run = (transaction: Transaction) => {
    const next = structuredClone(current)
    const open = (address: string): Holder => {
      const holder = next.get(address) ?? emptyHolder()
      next.set(address, holder)
      return holder
    }
    const claim = (holder: Holder): bigint => {
      const { rewards } = holder
      holder.coins += rewards
      holder.rewards = 0n
      return rewards
    }
    const { payment, assetTransfer, fee } = transaction
    const sender = open(String(transaction.sender))
    const senderRewards = claim(sender)
    let receiverRewards = 0n
    sender.coins -= fee
    if (payment) {
      const receiver = open(String(payment.receiver))
      receiverRewards = claim(receiver)
      sender.coins -= payment.amount
      receiver.coins += payment.amount
      if (receiver.coins < getReserve(receiver)) throw new Error('balance below min')
    }
    if (assetTransfer) {
      const { assetIndex, amount, receiver: to } = assetTransfer
      const id = String(assetIndex)
      const receiver = open(String(to))
      const isConsent = receiver === sender && amount === 0n
      if (isConsent && !sender.assets.has(id)) sender.assets.set(id, 0n)
      const held = sender.assets.get(id)
      if (held === undefined || held < amount) throw new Error(`underflow on asset ${id}`)
      sender.assets.set(id, held - amount)
      const taken = receiver.assets.get(id)
      if (taken === undefined) throw new Error(`receiver error: must optin, asset ${id} missing`)
      receiver.assets.set(id, taken + amount)
    }
    if (sender.coins < 0n) throw new Error('overspend')
    if (sender.coins < getReserve(sender)) throw new Error('balance below min')
    return { next, senderRewards, receiverRewards }
  }

  /** Throws what the node says against it. */
  const submit = (bytes: Uint8Array): string => {
    const round = keepTime()
    const signed = decodeSignedTransaction(bytes)
    const { txn: transaction, sig } = signed
    // The chain's own form is the only one that counts.
    if (base64.encode(encodeMsgpack(signed)) !== base64.encode(bytes)) {
      throw new Error('msgpack decode error: not canonical')
    }
    const id = transaction.txID()
    if ([...entries, ...waiting].some(entry => entry.id === id)) {
      throw new Error(`transaction already in ledger: ${id}`)
    }
    const { firstValid, lastValid, fee, genesisHash = new Uint8Array(), sender } = transaction
    if (firstValid > BigInt(round + 1) || lastValid <= BigInt(round)) {
      throw new Error(`txn dead: round ${round} outside of ${firstValid}--${lastValid}`)
    }
    if (lastValid - firstValid > 1000n) throw new Error('transaction window size excessive')
    if (base64.encode(genesisHash) !== base64.encode(genesis.genesisHash)) {
      throw new Error('genesis hash mismatch')
    }
    if (fee < MIN_FEE) throw new Error(`txgroup had ${fee} in fees, which is less than the minimum`)
    const isSigned = sig && ed25519.verify(sig, transaction.bytesToSign(), sender.publicKey)
    if (!isSigned) throw new Error('At least one signature didn’t pass verification')
    if (current.get(String(sender))?.owner)
      throw new Error('should have been authorized by another')
    const { next, ...rewards } = run(transaction)
    current = next
    waiting.push({ id, transaction, round: round + 1, time: new Date(), ...rewards })
    return id
  }

  const order = (receiver: string, amount: bigint, assetIndex?: bigint, note?: string) => {
    const round = keepTime()
    const terms = {
      sender: bankAddress,
      receiver,
      amount,
      note: new TextEncoder().encode(note ?? `Payment ${entries.length + waiting.length + 1}`),
      suggestedParams: {
        ...{ ...genesis, flatFee: true, fee: MIN_FEE, minFee: MIN_FEE },
        ...{ firstValid: round, lastValid: round + 1000 },
      },
    }
    const transaction =
      assetIndex === undefined
        ? makePaymentTxnWithSuggestedParamsFromObject(terms)
        : makeAssetTransferTxnWithSuggestedParamsFromObject({ ...terms, assetIndex })
    submit(transaction.signTxn(bank.sk))
  }

  return {
    submit,
    keepTime,
    getHolder: (address: string): Holder => confirmed.get(address) ?? emptyHolder(),
    listEntries: (): readonly Entry[] => entries,
    findWaiting: (id: string) => waiting.find(entry => entry.id === id),
    timeOf: (round: number) => new Date(startedAt + (round - FIRST_ROUND - skipped) * ROUND_TIME),

    /** The next round is there at once. */
    close(): void {
      skipped++
      keepTime()
    },

    /** From the bank, which has all assets. Whoever gets one of them accepts it, too. */
    pay(receiver: string, amount: bigint, assetId?: string): void {
      if (assetId === undefined) {
        order(receiver, amount)
        return
      }
      const holder = current.get(receiver)
      current.get(bankAddress)?.assets.set(assetId, 10n ** 15n)
      if (holder && !holder.assets.has(assetId)) holder.assets.set(assetId, 0n)
      order(receiver, amount, BigInt(assetId))
    },

    change(address: string, changes: Partial<Holder>): void {
      Object.assign(current.get(address) ?? {}, changes)
      confirmed = structuredClone(current)
    },
  }
}

export type AlgorandChain = ReturnType<typeof createAlgorandChain>
