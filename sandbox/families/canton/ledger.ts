import type { OperationRecord } from '#coins/canton/node/gateway.ts'
import type { ReadTransaction } from './read-transaction.ts'
import { randomId } from './write-transaction.ts'

/** Milliseconds after which a question finds a new block. */
const BLOCK_TIME = 4000
/** The most coins that one transaction can join. */
const MOST_INPUTS = 100

const UNIT = 10n ** 28n
export const COIN = 10n ** 38n
/** What the ledger charges for a payment. */
export const FEE = COIN / 4n

export const AMULET = { id: 'Amulet', admin: `DSO::1220${'0d'.repeat(32)}` }

export type Instrument = typeof AMULET
type Party = { publicKey: string; isOnboarded: boolean; takesAll: boolean }
type LedgerCoin = {
  owner: string
  instrument: Instrument
  amount: bigint
  /** The offer that holds it. */
  offer?: string | undefined
}
export type Offer = {
  contractId: string
  sender: string
  receiver: string
  amount: bigint
  instrument: Instrument
  /** In microseconds. */
  expiresAt: bigint
}
type State = { parties: Map<string, Party>; coins: LedgerCoin[]; offers: Map<string, Offer> }
type Entry = Omit<OperationRecord, 'height' | 'time'>

/** "12.5000000000" */
export const toDecimal = (amount: bigint): string =>
  String(amount / UNIT)
    .padStart(11, '0')
    .replace(/(\d{10})$/, '.$1')
export const fromDecimal = (text: string): bigint => BigInt(text.replace('.', '')) * UNIT

export class Refusal extends Error {}

/** Parties, their single coins, and what they have offered to each other. */
export function createCantonLedger() {
  const current: State = { parties: new Map(), coins: [], offers: new Map() }
  let confirmed = structuredClone(current)
  const blocks: { time: number; entries: Entry[] }[] = []
  let waiting: Entry[] = []

  const isSame = (a: Instrument, b: Instrument) => a.id === b.id && a.admin === b.admin

  /** The largest ones first, until there is enough. */
  const take = (owner: string, instrument: Instrument, amount: bigint): void => {
    const own = current.coins
      .filter(coin => coin.owner === owner && !coin.offer && isSame(coin.instrument, instrument))
      .sort((a, b) => (a.amount > b.amount ? -1 : 1))
    let sum = 0n
    const taken = own.filter(coin => {
      const isNeeded = sum < amount
      if (isNeeded) sum += coin.amount
      return isNeeded
    })
    if (sum < amount) throw new Refusal('Not enough coins')
    if (taken.length > MOST_INPUTS) throw new Refusal('Too many coins')
    current.coins = current.coins.filter(coin => !taken.includes(coin))
    if (sum > amount) current.coins.push({ owner, instrument, amount: sum - amount })
  }

  const record = (
    hash: string,
    type: Entry['type'],
    { sender, receiver, amount, instrument }: Omit<Offer, 'contractId' | 'expiresAt'>,
    more: Partial<Entry> = {},
  ) =>
    waiting.push({
      hash,
      type,
      sender,
      receiver,
      instrument_id: instrument.id,
      instrument_admin: instrument.admin,
      amount: String(amount),
      fee: '0',
      ...more,
    })

  const pay = (hash: string, offer: Offer, more: Partial<Entry> = {}): void => {
    const { sender, receiver, amount, instrument, contractId } = offer
    const isNative = isSame(instrument, AMULET)
    const before = structuredClone(current.coins)
    try {
      // Who pays the fee from the same coins takes them once.
      take(sender, AMULET, isNative ? amount + FEE : FEE)
      if (!isNative) take(sender, instrument, amount)
    } catch (refusal) {
      current.coins = before
      throw refusal
    }
    const isDirect = sender === receiver || current.parties.get(receiver)?.takesAll
    const owner = isDirect ? receiver : sender
    current.coins.push({ owner, instrument, amount, ...(!isDirect && { offer: contractId }) })
    if (!isDirect) current.offers.set(contractId, offer)
    record(hash, isDirect ? 'transfer' : 'offer', offer, { fee: String(FEE), ...more })
  }

  const answer = (hash: string, party: string, choice: string, contractId: string): void => {
    const offer = current.offers.get(contractId)
    if (!offer) throw new Refusal('Nobody offers that any more')
    const isWithdrawal = choice === 'TransferInstruction_Withdraw'
    if (party !== (isWithdrawal ? offer.sender : offer.receiver)) throw new Refusal('Not yours')
    const isAccepted = choice === 'TransferInstruction_Accept'
    if (isAccepted && offer.expiresAt < BigInt(Date.now()) * 1000n) throw new Refusal('Too late')
    const owner = isAccepted ? offer.receiver : offer.sender
    current.coins = current.coins.map(coin =>
      coin.offer === contractId ? { ...coin, owner, offer: undefined } : coin,
    )
    current.offers.delete(contractId)
    record(hash, isAccepted ? 'offer_accepted' : 'offer_returned', offer)
  }

  const ledger = {
    getState: () => confirmed,
    getParty: (party: string) => current.parties.get(party),
    getOffer: (contractId: string) => current.offers.get(contractId),
    getBlock: () => ({ height: blocks.length, time: blocks.at(-1)?.time ?? 0 }),
    has: (hash: string) =>
      [...waiting, ...blocks.flatMap(({ entries }) => entries)].some(entry => entry.hash === hash),

    close(): void {
      blocks.push({ time: Date.now(), entries: waiting })
      waiting = []
      confirmed = structuredClone(current)
    },
    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - (blocks.at(-1)?.time ?? 0) > BLOCK_TIME) ledger.close()
    },

    /** Newest first. */
    listEntries: (party: string, firstHeight = 0): OperationRecord[] =>
      blocks
        .flatMap(({ time, entries }, index) =>
          entries.map(entry => ({ ...entry, time, height: index + 1 })),
        )
        .filter(({ sender, receiver }) => sender === party || receiver === party)
        .filter(({ height }) => height >= firstHeight)
        .reverse(),

    open(party: string, changes: Partial<Party> = {}): void {
      const before = current.parties.get(party)
      const blank = { publicKey: '', isOnboarded: true, takesAll: false }
      current.parties.set(party, { ...blank, ...before, ...changes })
    },
    onboard(hash: string, party: string, publicKey: string): void {
      ledger.open(party, { publicKey, isOnboarded: true })
      record(hash, 'onboarding', {
        sender: party,
        receiver: party,
        amount: 0n,
        instrument: AMULET,
      })
    },
    /** Out of nothing. */
    mint(sender: string, receiver: string, amount: bigint, instrument = AMULET): void {
      current.coins.push({ owner: receiver, instrument, amount })
      record(randomId(), 'transfer', { sender, receiver, amount, instrument })
    },
    offer: (offer: Omit<Offer, 'contractId'>): string => {
      const contractId = randomId()
      pay(randomId(), { ...offer, contractId })
      return contractId
    },
    answer,

    run(hash: string, { party, choice, contractId, transfer }: ReadTransaction): void {
      if (choice !== 'TransferFactory_Transfer') {
        answer(hash, party, choice, contractId)
        return
      }
      if (transfer?.sender !== party) throw new Refusal('Not your coins')
      if (!current.parties.has(transfer.receiver)) throw new Refusal('Nobody knows the recipient')
      const { sender, receiver, instrument, executeBefore: expiresAt, reason } = transfer
      if (expiresAt < BigInt(Date.now()) * 1000n) throw new Refusal('Too late')
      const amount = fromDecimal(transfer.amount)
      const offer = { contractId: randomId(), sender, receiver, amount, instrument, expiresAt }
      pay(hash, offer, reason ? { reason } : {})
    },
  }
  return ledger
}

export type CantonLedger = ReturnType<typeof createCantonLedger>
