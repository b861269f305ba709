import {
  Account,
  Asset,
  Keypair,
  Networks,
  Operation,
  Transaction,
  TransactionBuilder,
  type xdr,
} from '@stellar/stellar-base'
import { hashOf } from '../../services/hash.ts'
import { toAccount } from './read-transaction.ts'
import { type Effect, type Holder, runOperation } from './run.ts'

export type Entry = {
  hash: string
  transaction: Transaction
  isSuccessful: boolean
  steps: { id: bigint; operation: Transaction['operations'][number]; effects: Effect[] }[]
}
export type Ledger = { height: number; hash: string; time: Date; entries: Entry[] }
export type ResultCodes = { transaction: string; operations?: string[] }

/** Milliseconds after which a question finds a new ledger. */
const LEDGER_TIME = 4000
/** Numbers of accounts begin with the ledger that has created them: they are too long for JavaScript's. */
const FIRST_HEIGHT = 55_000_000

/** Coins and assets, all of which come from the bank. */
export function createStellarChain() {
  const bank = Keypair.fromRawEd25519Seed(Buffer.alloc(32, 'bank'))
  const bankAddress = bank.publicKey()
  const current = new Map<string, Holder>([
    [bankAddress, { coins: 10n ** 17n, sequence: 1n, assets: new Map(), needsMemo: false }],
  ])
  let confirmed: typeof current = new Map()
  const ledgers: Ledger[] = []
  let waiting: Entry[] = []

  const openHeight = () => FIRST_HEIGHT + ledgers.length

  const close = (): void => {
    const height = openHeight()
    ledgers.push({ height, hash: hashOf(`ledger ${height}`), time: new Date(), entries: waiting })
    waiting = []
    confirmed = structuredClone(current)
  }

  /** What the ledger says when it does not take the transaction at all. */
  const findFault = (transaction: Transaction): string | undefined => {
    const { source, sequence, fee, timeBounds, signatures } = transaction
    const sender = current.get(source)
    const until = Number(timeBounds?.maxTime ?? 0)
    if (until > 0 && until * 1000 < Date.now()) return 'tx_too_late'
    if (!sender) return 'tx_no_source_account'
    if (BigInt(sequence) !== sender.sequence + 1n) return 'tx_bad_seq'
    if (BigInt(fee) < 100n) return 'tx_insufficient_fee'
    const [signature] = signatures
    const isSigned =
      signature &&
      Keypair.fromPublicKey(source).verify(transaction.hash(), signature.signature()) &&
      signatures.length === 1
    return isSigned ? undefined : 'tx_bad_auth'
  }

  const submit = (envelope: string): { hash: string; codes?: ResultCodes } => {
    const transaction = new Transaction(envelope, Networks.PUBLIC)
    const hash = transaction.hash().toString('hex')
    const known = [...waiting, ...ledgers.flatMap(({ entries }) => entries)]
    if (known.some(entry => entry.hash === hash)) return { hash }
    const fault = findFault(transaction)
    if (fault) return { hash, codes: { transaction: fault } }

    const sender = current.get(transaction.source) as Holder
    sender.sequence++
    sender.coins -= BigInt(transaction.fee)
    const first = (BigInt(openHeight()) << 32n) + (BigInt(waiting.length + 1) << 12n)
    const results = transaction.operations.map((operation, index) => {
      const result = runOperation(current, transaction.source, operation, BigInt(openHeight()))
      return { id: first + BigInt(index + 1), operation, ...result }
    })
    const isSuccessful = results.every(({ code }) => code === 'op_success')
    const steps = results.map(({ id, operation, effects }) => ({ id, operation, effects }))
    // One that fails has cost its fee.
    waiting.push({ hash, transaction, isSuccessful, steps })
    if (isSuccessful) return { hash }
    return {
      hash,
      codes: { transaction: 'tx_failed', operations: results.map(({ code }) => code) },
    }
  }

  const order = (operation: xdr.Operation): void => {
    const sequence = String(current.get(bankAddress)?.sequence)
    const transaction = new TransactionBuilder(new Account(bankAddress, sequence), {
      fee: '100',
      networkPassphrase: Networks.PUBLIC,
    })
      .addOperation(operation)
      .setTimeout(0)
      .build()
    transaction.sign(bank)
    const { codes } = submit(transaction.toXDR())
    if (codes) throw new Error(`The bank cannot pay: ${JSON.stringify(codes)}`)
  }

  return {
    bankAddress,
    submit,
    close,
    /** The newest one without a height. */
    getLedger: (height = openHeight() - 1) => ledgers[height - FIRST_HEIGHT],
    getAccount: (address: string) => confirmed.get(toAccount(address)),
    listEntries: () =>
      ledgers.flatMap(ledger => ledger.entries.map(entry => ({ ...entry, ledger }))),

    /** Before each answer, so that payments are confirmed without anybody's help. */
    keepTime(): void {
      if (Date.now() - Number(ledgers.at(-1)?.time ?? 0) > LEDGER_TIME) close()
    },

    /** From the bank, which has issued all assets. */
    pay(destination: string, amount: string, code?: string): void {
      const holder = current.get(destination)
      if (!holder) {
        order(Operation.createAccount({ destination, startingBalance: amount }))
        return
      }
      const asset = code ? new Asset(code, bankAddress) : Asset.native()
      if (code) holder.assets.set(`${code}:${bankAddress}`, 0n)
      order(Operation.payment({ destination, amount, asset }))
    },

    change(address: string, changes: Partial<Holder>): void {
      Object.assign(current.get(address) ?? {}, changes)
    },
  }
}

export type StellarChain = ReturnType<typeof createStellarChain>
