/** With what it changed, in the form of the node's second API version. */
export type LedgerTransaction = {
  hash: string
  tx_json: {
    Account: string
    /** Sent the transaction for the account, and paid for it. */
    Delegate?: string
    Destination?: string
    DestinationTag?: number
    Fee: string
    Sequence: number
  }
  meta: { TransactionResult: string; AffectedNodes: AffectedNode[] }
}

type AffectedNode = { [change in 'CreatedNode' | 'ModifiedNode' | 'DeletedNode']?: LedgerEntry }
type LedgerEntry = {
  LedgerEntryType: string
  NewFields?: Fields
  PreviousFields?: Fields
  FinalFields?: Fields
}
type Fields = { Account?: string; Balance?: string; [field: string]: unknown }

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
    const before = entry.NewFields ? 0 : (entry.PreviousFields?.Balance ?? after)
    const fee = account === getFeesPayer(transaction) ? tx_json.Fee : 0
    return [{ account, amount: BigInt(after) - BigInt(before) + BigInt(fee) }]
  })
}

/** What the transaction added to the ledger beside accounts, such as offers. */
export function listCreatedObjects({ meta }: LedgerTransaction): Fields[] {
  return meta.AffectedNodes.flatMap(({ CreatedNode }) =>
    CreatedNode && CreatedNode.LedgerEntryType !== 'AccountRoot'
      ? [CreatedNode.NewFields ?? {}]
      : [],
  )
}
