import type { Transaction, TxOutput } from 'bitcoinjs-lib'

export type ChainBlock = { height: number; hash: string; time: Date; entries: LedgerEntry[] }

/** A transaction that the chain has accepted. */
export type LedgerEntry = {
  id: string
  transaction: Transaction
  receivedAt: Date
  /** Absent while it waits. */
  block?: ChainBlock
}

export type Ledger = ReturnType<typeof createLedger>

/** All accepted transactions, found by their id, by what they spend and by whom they concern. */
export function createLedger() {
  const entries = new Map<string, LedgerEntry>()
  const spenders = new Map<string, LedgerEntry>()
  const byScript = new Map<string, Set<LedgerEntry>>()

  const findOutput = (id: string, index: number): TxOutput | undefined =>
    entries.get(id)?.transaction.outs[index]

  const findSpender = (id: string, index: number) => spenders.get(`${id}:${index}`)

  const listSpentOutputs = (transaction: Transaction): TxOutput[] =>
    transaction.ins.flatMap(({ hash, index }) => findOutput(toId(hash), index) ?? [])

  const listScripts = (transaction: Transaction): string[] =>
    [...transaction.outs, ...listSpentOutputs(transaction)].map(({ script }) => toHex(script))

  const listSpenders = ({ id, transaction }: LedgerEntry): LedgerEntry[] =>
    transaction.outs.flatMap((_, index) => findSpender(id, index) ?? [])

  return {
    findEntry: (id: string) => entries.get(id),
    findOutput,
    findSpender,
    listSpentOutputs,
    listSpenders,
    /** All that pay to an output script or spend from it. */
    listEntries: (script: Uint8Array) => [...(byScript.get(toHex(script)) ?? [])],

    insert(transaction: Transaction, receivedAt: Date): LedgerEntry {
      const entry = { id: transaction.getId(), transaction, receivedAt }
      entries.set(entry.id, entry)
      for (const { hash, index } of transaction.ins) spenders.set(`${toId(hash)}:${index}`, entry)
      for (const script of listScripts(transaction)) {
        const sameScript = byScript.get(script) ?? new Set()
        byScript.set(script, sameScript.add(entry))
      }
      return entry
    },

    remove(entry: LedgerEntry): void {
      for (const script of listScripts(entry.transaction)) byScript.get(script)?.delete(entry)
      for (const { hash, index } of entry.transaction.ins) spenders.delete(`${toId(hash)}:${index}`)
      entries.delete(entry.id)
    },
  }
}

export function toId(hash: Uint8Array): string {
  return Buffer.from(hash).reverse().toString('hex')
}

function toHex(bytes: Uint8Array): string {
  return Buffer.from(bytes).toString('hex')
}
