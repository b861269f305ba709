import { of } from 'rxjs'
import { expect, it, vi } from 'vitest'
import { z } from 'zod'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import type { Account } from '#core/model/account.ts'
import type { AccountSources } from '#core/sync/read-account.ts'
import { type ContactEntry, drawContacts } from '../contacts/contact-entries.ts'
import { contactsToDistant } from '../contacts/contacts-payload.ts'
import { editsSchema, enterEdits, joinEdits } from '../edits.ts'
import { createAccountsModule, toSyncedAccount } from './accounts-module.ts'
import { combineWalletSyncModules } from './combine-modules.ts'
import { contactsModule } from './contacts-module.ts'
import { createEditsModule, type WalletSyncDataModule } from './data-module.ts'
import { recentAddressesModule, toEdits } from './recent-addresses-module.ts'

it('lets the later edit win, whatever the clocks say', () => {
  const first = enterEdits({}, { a: { value: 'first' } }, 5000)
  const second = enterEdits(first, { a: { value: 'second' } }, 10) // this clock is behind
  expect(joinEdits(first, second)).toEqual(second)
  expect(joinEdits(second, first)).toBe(second)
  expect(joinEdits(second, {})).toBe(second) // absence removes nothing
  const [one, other] = [{ a: { value: 1, at: 7 } }, { a: { value: 2, at: 7 } }]
  expect(joinEdits(one, other)).toEqual(joinEdits(other, one))
})

it('takes over no edit that leaves no time for later ones', () => {
  const schema = editsSchema(z.string())
  const accepts = (at: number) => schema.safeParse({ a: { value: 'A', at } }).success
  expect([Date.now() + 1e11, Number.MAX_SAFE_INTEGER].map(accepts)).toEqual([true, false])
})

it('holds nobody up when the data of one module is bad', async () => {
  const onModuleError = vi.fn()
  const failing = new Error('no')
  failing.name = 'SomeError'
  const broken: WalletSyncDataModule<string, string> = {
    schema: z.string(),
    diffLocalToDistant: () => {
      throw failing
    },
    resolveIncrementalUpdate: async () => ({ hasChanges: true, update: 'x' }),
    applyUpdate: () => {
      throw 'a text'
    },
  }
  const names = createEditsModule(
    z.record(z.string(), z.object({ value: z.string(), at: z.number() })),
  )
  const combined = combineWalletSyncModules({ names, broken, other: names }, { onModuleError })
  const edits = { a: { value: 'A', at: 1 } }
  const local = { names: edits, broken: 'local', other: {} }
  const distant = { names: null, broken: 'distant', other: [1], unknown: 'from a later version' }

  for (let time = 0; time < 2; time++) {
    const diff = combined.diffLocalToDistant(local, distant as never)
    expect(diff).toEqual({ hasChanges: true, nextState: { ...distant, names: edits } })
  }
  const incoming = { names: { b: { value: 'B', at: 2 } }, broken: 'new', other: { a: 1 } }
  const resolved = await combined.resolveIncrementalUpdate(local, null, incoming as never)
  expect(resolved.hasChanges && combined.applyUpdate(local, resolved.update)).toEqual({
    ...local,
    names: { ...edits, b: { value: 'B', at: 2 } },
  })
  expect(onModuleError.mock.calls.map(([key, { failure }]) => `${key}: ${failure}`)).toEqual([
    'broken: SomeError',
    'other: ZodError (invalid_type)',
    'broken: string',
  ])
})

const address = (id: string, group: string) => ({
  id,
  currencyId: 'ethereum',
  label: id,
  address: id,
  device: { blockchainFamily: 'evm', chainId: 1, hmacRest: `${group}${id}` },
})
const owner = (name: string, groupHandle: string) => ({
  name,
  deviceCredentials: { groupHandle, hmacProof: `${groupHandle}${name}` },
})

it('keeps apart what the device registered in two groups', () => {
  const edits = {
    c: { value: { name: 'Ann later, unproven' }, at: 9 },
    a1: {
      value: { contactId: 'c', owner: owner('Ann', 'g1'), address: address('a1', 'g1') },
      at: 1,
    },
    a2: {
      value: { contactId: 'c', owner: owner('Anna', 'g2'), address: address('a2', 'g2') },
      at: 2,
    },
    gone: { value: { name: 'Bob' }, at: 3, removed: true },
    a3: {
      value: { contactId: 'gone', owner: owner('Bob', 'g3'), address: address('a3', 'g3') },
      at: 2,
    },
  }
  expect(drawContacts(edits)).toEqual([
    { id: 'contact-me', name: 'Me', addresses: [], isMe: true },
    { id: 'c', ...owner('Ann', 'g1'), addresses: [address('a1', 'g1')], isMe: false },
    { id: 'c-g2', ...owner('Anna', 'g2'), addresses: [address('a2', 'g2')], isMe: false },
    { id: 'gone', ...owner('Bob', 'g3'), addresses: [address('a3', 'g3')], isMe: false },
  ])
})

it('finds another place when the contact that was split off has got a group of its own', () => {
  const register = (contactId: string, id: string, group: string) => ({
    value: { contactId, owner: owner('Ann', group), address: address(id, group) },
    at: 1,
  })
  const contacts = drawContacts({
    c: { value: owner('Ann', 'g1'), at: 1 },
    'c-g2': { value: owner('Ann', 'g3'), at: 1 },
    a1: register('c', 'a1', 'g2'),
    a2: register('c-g2', 'a2', 'g3'),
  })
  expect(
    contacts
      .slice(1)
      .map(({ id, deviceCredentials, addresses }) => [
        id,
        deviceCredentials?.groupHandle,
        ...addresses.map(({ device }) => device.hmacRest),
      ]),
  ).toEqual([
    ['c', 'g1'],
    ['c-g2', 'g3', 'g3a2'],
    ['c-g2-g2', 'g2', 'g2a1'],
  ])
})

it('takes over what an older version changed, but not what it left out', async () => {
  const local = enterEdits<ContactEntry>(
    {},
    { b: { value: { name: 'Bob' } }, c: { value: { name: 'Carl' } } },
    100,
  )
  const { nextState } = contactsModule.diffLocalToDistant(local, null)
  expect(contactsModule.diffLocalToDistant(local, nextState).hasChanges).toBe(false)

  const [bob] = nextState.contactGroups
  for (const edits of [nextState.edits, undefined]) {
    const older = {
      ...nextState,
      edits,
      contactGroups: [{ ...bob, name: 'Bobby' }],
    } as typeof nextState
    const resolved = await contactsModule.resolveIncrementalUpdate(local, nextState, older)
    const joined = resolved.hasChanges ? contactsModule.applyUpdate(local, resolved.update) : local
    expect(drawContacts(joined).map(({ name }) => name)).toEqual(['Me', 'Bobby', 'Carl'])

    // The cloud still has that payload when the user goes on.
    const later = enterEdits(joined, { b: { value: { name: 'Rob' } } })
    const { contactGroups } = contactsModule.diffLocalToDistant(later, older).nextState
    expect(contactGroups.map(({ name }) => name)).toEqual(['Rob', 'Carl'])
    const shownAgain = await contactsModule.resolveIncrementalUpdate(later, older, older)
    expect(shownAgain.hasChanges).toBe(false)
  }
  // Nor is anything lost that a later version has added.
  const newer = { ...nextState, added: 1 }
  const edited = enterEdits(local, { d: { value: { name: 'Dora' } } })
  expect(contactsModule.diffLocalToDistant(edited, newer).nextState).toMatchObject({ added: 1 })

  const [me, ...others] = drawContacts(local)
  expect(contactsToDistant([{ ...(me as NonNullable<typeof me>), id: 'x' }, ...others])).toBeNull()
})

it('adds the accounts of others, and says which it could not add', async () => {
  const [known, added, unreachable] = ['0x1', '0x2', '0x3'].map(one => makeTestAccount(one)) as [
    Account,
    Account,
    Account,
  ]
  const inputs = {
    getAccountBridge: async ({ id }: Account) => {
      if (id === unreachable.id) throw new Error('no node')
      return { sync: () => of((account: Account) => ({ ...account, blockHeight: 7 })) }
    },
    bridgeCache: { hydrateCurrency: async () => {}, prepareCurrency: async () => {} },
    blacklistedTokenIds: [],
  } as unknown as AccountSources
  const module = createAccountsModule(inputs)
  const edit = (account: Account, at: number, removed?: true) => ({
    [account.id]: { value: toSyncedAccount(account), at, ...(removed && { removed }) },
  })
  const local = { edits: edit(known, 1), accounts: [known], nonImported: [] }
  const incoming = { ...edit(known, 2, true), ...edit(added, 3), ...edit(unreachable, 4) }

  const resolved = await module.resolveIncrementalUpdate(local, null, incoming)
  const next = resolved.hasChanges ? module.applyUpdate(local, resolved.update) : local
  expect(next.accounts).toMatchObject([{ id: added.id, freshAddress: '0x2', blockHeight: 7 }])
  expect(next.nonImported).toMatchObject([{ id: unreachable.id, error: { message: 'no node' } }])
  expect(module.diffLocalToDistant(next, incoming).hasChanges).toBe(false)
})

it('keeps the 20 addresses of a currency that were used last', () => {
  const used = (from: number, count: number) =>
    toEdits({
      bitcoin: Array.from({ length: count }, (_, index) => ({
        address: `a${from + index}`,
        lastUsed: from + index,
      })),
    })
  const { nextState } = recentAddressesModule.diffLocalToDistant(used(0, 15), used(10, 20))
  expect(Object.keys(nextState)).toHaveLength(20)
  expect(nextState).toEqual(used(10, 20))
})
