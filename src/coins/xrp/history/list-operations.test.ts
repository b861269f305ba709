import { expect, test } from 'vitest'
import { getBalanceChanges, type TransactionMetadata } from 'xrpl'
import { toOperations } from '#core/generic-bridge/reading/chain-operations.ts'
import { getSignedAmount } from '#core/operations/operation-parts.ts'
import { type AccountTransaction, toChainOperations } from './list-operations.ts'

const ME = 'rHsMGQEkVNJmpGWs8XUBoTBiAAbwxZN5v3'
const OTHER = 'rG1QQv2nh2gr7RCZ1P8YYcBUKCCN633jCn'

type Node = AccountTransaction['meta']['AffectedNodes'][number]

const changed = (Account: string, before: number, after: number): Node => ({
  ModifiedNode: {
    LedgerEntryType: 'AccountRoot',
    FinalFields: { Account, Balance: String(after) },
    ...(before !== after && { PreviousFields: { Balance: String(before) } }),
  },
})
const created = (Account: string, balance: number): Node => ({
  CreatedNode: {
    LedgerEntryType: 'AccountRoot',
    NewFields: { Account, Balance: String(balance) },
  },
})

function transaction(
  Account: string,
  AffectedNodes: Node[],
  { result = 'tesSUCCESS', ...fields }: { result?: string; Delegate?: string } = {},
): AccountTransaction {
  return {
    hash: 'H',
    ledger_index: 7,
    ledger_hash: 'L',
    close_time_iso: '2024-01-01T00:00:00Z',
    tx_json: {
      Account,
      Destination: ME === Account ? OTHER : ME,
      Fee: '12',
      Sequence: 3,
      ...fields,
    },
    meta: { TransactionResult: result, AffectedNodes },
  }
}

test.each<[string, AccountTransaction, string[]]>([
  ['sent', transaction(ME, [changed(ME, 1000, 488), changed(OTHER, 0, 500)]), ['OUT 512']],
  ['received', transaction(OTHER, [changed(OTHER, 1000, 488), changed(ME, 1, 501)]), ['IN 500']],
  ['opened', transaction(OTHER, [changed(OTHER, 1000, 488), created(ME, 500)]), ['IN 500']],
  [
    'refused by the ledger',
    transaction(ME, [changed(ME, 1000, 988)], { result: 'tecPATH_DRY' }),
    ['FEES 12'],
  ],
  ['a setting, a token', transaction(ME, [changed(ME, 1000, 988)]), ['FEES 12']],
  ['a setting of another', transaction(OTHER, [changed(OTHER, 1000, 988), changed(ME, 5, 5)]), []],
  ['own offer that bought', transaction(ME, [changed(ME, 1000, 1288)]), ['IN 300', 'FEES 12']],
  ['old offer that sold', transaction(OTHER, [changed(ME, 1000, 700)]), ['OUT 300']],
  [
    'sent by a delegate',
    transaction(ME, [changed(ME, 1000, 500), changed(OTHER, 20, 8)], { Delegate: OTHER }),
    ['OUT 500'],
  ],
])('%s', (_case, entry, expected) => {
  const operations = toOperations(toChainOperations(ME, entry), { id: 'id', freshAddress: ME })
  expect(operations.map(({ type, value }) => `${type} ${value}`)).toEqual(expected)

  // Whatever they are called, they add up to what the ledger says.
  const total = operations.reduce((sum, one) => sum + getSignedAmount(one).toNumber(), 0)
  const changes = getBalanceChanges(entry.meta as unknown as TransactionMetadata)
  const own = changes.find(({ account }) => account === ME)?.balances[0]?.value ?? 0
  expect(total).toBe(Math.round(Number(own) * 1e6))
})
