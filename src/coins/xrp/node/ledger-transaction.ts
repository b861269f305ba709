import { z } from 'zod'

const drops = z.string().regex(/^\d+$/)

/** Other entries than accounts may have a balance of another form. */
const fields = z.looseObject({ Account: z.string().nullish(), Balance: z.unknown().optional() })

const ledgerEntry = z.object({
  LedgerEntryType: z.string(),
  NewFields: fields.nullish(),
  PreviousFields: fields.nullish(),
  FinalFields: fields.nullish(),
})

/** With what it changed, in the form of the node's second API version. */
export const ledgerTransaction = z.object({
  hash: z.string(),
  tx_json: z.looseObject({
    Account: z.string(),
    /** Sent the transaction for the account, and paid for it. */
    Delegate: z.string().nullish(),
    Destination: z.string().nullish(),
    DestinationTag: z.number().nullish(),
    Fee: drops,
    Sequence: z.number(),
  }),
  meta: z.object({
    TransactionResult: z.string(),
    AffectedNodes: z.array(
      z.object({
        CreatedNode: ledgerEntry.nullish(),
        ModifiedNode: ledgerEntry.nullish(),
        DeletedNode: ledgerEntry.nullish(),
      }),
    ),
  }),
})

export type LedgerTransaction = z.infer<typeof ledgerTransaction>

export const API_VERSION = 2

export function hasFailed({ meta }: LedgerTransaction): boolean {
  return meta.TransactionResult !== 'tesSUCCESS'
}

export function getFeesPayer({ tx_json }: LedgerTransaction): string {
  return tx_json.Delegate ?? tx_json.Account
}

/** What the transaction moved for each account, without its fee. */
export function listBalanceChanges(transaction: LedgerTransaction) {
  const { tx_json, meta } = transaction
  return meta.AffectedNodes.flatMap(({ CreatedNode, ModifiedNode, DeletedNode }) => {
    const entry = CreatedNode ?? ModifiedNode ?? DeletedNode
    const { Account: account, Balance: after } = entry?.NewFields ?? entry?.FinalFields ?? {}
    if (entry?.LedgerEntryType !== 'AccountRoot' || !account || !after) return []
    const before = entry.NewFields ? '0' : (entry.PreviousFields?.Balance ?? after)
    const fee = account === getFeesPayer(transaction) ? tx_json.Fee : 0
    return [{ account, amount: readDrops(after) - readDrops(before) + BigInt(fee) }]
  })
}

const readDrops = (balance: unknown): bigint => BigInt(drops.parse(balance))

/** What the transaction added to the ledger beside accounts, such as offers. */
export function listCreatedObjects({ meta }: LedgerTransaction): z.infer<typeof fields>[] {
  return meta.AffectedNodes.flatMap(({ CreatedNode }) =>
    CreatedNode && CreatedNode.LedgerEntryType !== 'AccountRoot'
      ? [CreatedNode.NewFields ?? {}]
      : [],
  )
}
