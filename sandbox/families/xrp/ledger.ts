import { decode, hashes, type Payment, Wallet } from 'xrpl'
import { hashOf } from '../../services/hash.ts'
import { FEE, isTaken, judge, type LedgerAccount, type Result } from './rules.ts'

export type LedgerEntry = { hash: string; payment: Payment; result: Result; nodes: object[] }
export type Ledger = { index: number; hash: string; time: Date; entries: LedgerEntry[] }

const faucet = Wallet.fromEntropy(Buffer.alloc(16, 'faucet'))

/** Payments between accounts, in drops. What is submitted waits until the next ledger closes. */
export function createXrpLedger() {
  const accounts = new Map<string, LedgerAccount>([
    [faucet.address, { balance: 10n ** 17n, sequence: 1 }],
  ])
  const ledgers: Ledger[] = []
  let validated = new Map<string, LedgerAccount>()
  let waiting: LedgerEntry[] = []

  const currentIndex = () => ledgers.length + 1

  /** Gives the change in the form in which nodes tell it. */
  const move = (address: string, amount: bigint): object => {
    const account = accounts.get(address)
    const { balance = 0n, sequence = currentIndex() } = account ?? {}
    accounts.set(address, { ...account, sequence, balance: balance + amount })
    const fields = { Account: address, Balance: String(balance + amount) }
    const LedgerEntryType = 'AccountRoot'
    if (!account) return { CreatedNode: { LedgerEntryType, NewFields: fields } }
    const PreviousFields = { Balance: String(balance) }
    return { ModifiedNode: { LedgerEntryType, FinalFields: fields, PreviousFields } }
  }

  const submit = (blob: string): { hash: string; result: Result } => {
    const payment = decode(blob) as unknown as Payment
    const { Account, Destination, Amount, Fee = '0' } = payment
    const hash = hashes.hashSignedTx(blob)
    const sender = accounts.get(Account)
    const recipient = accounts.get(Destination)
    const result = judge({ blob, payment, sender, recipient, ledgerIndex: currentIndex() })
    if (sender && isTaken(result)) {
      sender.sequence++
      const amount = result === 'tesSUCCESS' ? BigInt(String(Amount)) : 0n
      const nodes = [move(Account, -amount - BigInt(Fee))]
      if (amount > 0n) nodes.push(move(Destination, amount))
      waiting.push({ hash, payment, result, nodes })
    }
    return { hash, result }
  }

  return {
    currentIndex,
    submit,
    getLedger: (index = ledgers.length): Ledger | undefined => ledgers[index - 1],
    getAccount: (address: string, isCurrent = false) =>
      (isCurrent ? accounts : validated).get(address),
    /** Newest first. */
    listEntries: (address: string, firstIndex: number) =>
      ledgers
        .slice(firstIndex - 1)
        .flatMap(ledger => ledger.entries.map(entry => ({ ...entry, ledger })))
        .filter(({ payment }) => [payment.Account, payment.Destination].includes(address))
        .reverse(),

    close(time = new Date()): void {
      const index = currentIndex()
      ledgers.push({ index, hash: hashOf(`ledger ${index}`), time, entries: waiting })
      waiting = []
      validated = structuredClone(accounts)
    },

    /** From somebody else. */
    pay(address: string, amount: bigint): void {
      const Sequence = accounts.get(faucet.address)?.sequence
      const payment = { TransactionType: 'Payment', Account: faucet.address, Sequence } as const
      const rest = { Destination: address, Amount: String(amount), Fee: String(FEE) }
      submit(faucet.sign({ ...payment, ...rest }).tx_blob)
    },

    requireTag(address: string): void {
      const account = accounts.get(address)
      if (account) account.needsTag = true
    },
  }
}

export type XrpLedger = ReturnType<typeof createXrpLedger>
