import { expect, it } from 'vitest'
import type { Account } from '#core/model/account.ts'
import { makeTestAccount } from './account-fixtures.ts'
import { buildAddAccountsAction, buildAddAccountsSections } from './add-accounts.ts'

const known = makeTestAccount('0xknown')
const knownByAnotherId = { ...makeTestAccount('0xknown'), id: 'js:2:ethereum:0xKNOWN:' }
const used = makeTestAccount('0xused')
const unused = ['', 'segwit', 'taproot'].map(derivationMode =>
  makeTestAccount(`0xnew ${derivationMode}`, { derivationMode, used: false }),
)

it('sorts what a scan found by what the user can do with it', () => {
  const scanned = [knownByAnotherId, used, ...unused]
  const { sections } = buildAddAccountsSections([known], scanned, {
    preferredNewAccountSchemes: ['native_segwit', 'taproot', 'segwit'],
  })
  expect(sections).toMatchObject([
    { id: 'importable', defaultSelected: true, data: [used] },
    { id: 'creatable', selectable: true, data: [unused[2]] },
    { id: 'imported', selectable: false, data: [known] },
  ])
})

it('adds the selected accounts once and keeps the others', () => {
  const other = makeTestAccount('0xother')
  const { payload } = buildAddAccountsAction({
    existingAccounts: [other, known],
    scannedAccounts: [knownByAnotherId, used, used, ...unused],
    selectedIds: [knownByAnotherId.id, used.id],
    names: { [used.id]: 'Rent', [unused[0]?.id ?? '']: 'never added' },
  })
  expect(payload).toEqual({
    allAccounts: [other, knownByAnotherId, used],
    editedNames: { [used.id]: 'Rent' },
  })
})

it('gives accounts with other recovery phrases names of their own', () => {
  const [second, third] = ['0x2', '0x3'].map(address => makeTestAccount(address)) as [
    Account,
    Account,
  ]
  const add = (scanned: Account, existingAccounts: Account[], names: Record<string, string>) =>
    buildAddAccountsAction({
      existingAccounts,
      scannedAccounts: [scanned],
      selectedIds: [scanned.id],
      names,
    }).payload.editedNames
  const named = add(second, [known], {})
  expect(named).toEqual({ [second.id]: 'Ethereum 1 (2)' })
  expect(add(third, [known, second], named)).toMatchObject({ [third.id]: 'Ethereum 1 (3)' })
  expect(add(third, [second], named)).toEqual(named)
})
