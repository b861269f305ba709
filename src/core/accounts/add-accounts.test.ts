import { expect, it } from 'vitest'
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
    renamings: { [used.id]: 'Rent', [unused[0]?.id ?? '']: 'never added' },
  })
  expect(payload).toEqual({
    allAccounts: [other, knownByAnotherId, used],
    editedNames: { [used.id]: 'Rent' },
  })
})
