import { configureStore } from '@reduxjs/toolkit'
import { expect, it } from 'vitest'
import { importWalletState, type StoredWalletState } from '#core/wallet-state/wallet-state.ts'
import {
  type Contact,
  type ContactAddress,
  drawContacts,
  listContactEntries,
} from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { withUnstamped } from '#packages/wallet-sync/entity-wallet-sync/edits.ts'
import { parseContact } from './contact-schemas.ts'
import {
  addAddress,
  addContact,
  contactByIdSelector,
  contacts,
  contactsSelector,
  defaultMeContact,
  deleteAddress,
  deleteContact,
  renameContact,
  setContacts,
  updateAddress,
} from './contacts.slice.ts'

const address = (id: string, fields: Partial<ContactAddress> = {}): ContactAddress => ({
  id,
  currencyId: 'ethereum',
  label: id,
  address: '0xAb',
  device: { blockchainFamily: 'evm', chainId: 1, hmacRest: `proof of ${id}` },
  ...fields,
})
const group = (groupHandle: string, hmacProof = 'Ann') => ({ groupHandle, hmacProof })
const ann: Contact = { id: 'ann', name: 'Ann', addresses: [], isMe: false }

function createTestStore() {
  const store = configureStore({ reducer: { contacts: contacts.reducer } })
  store.dispatch(addContact(ann))
  const read = (id = 'ann') => contactByIdSelector(store.getState(), id)
  return { ...store, read, list: () => contactsSelector(store.getState()) }
}

it('always has one contact of the user, and it comes first', () => {
  const store = createTestStore()
  const me: Contact = { ...defaultMeContact, name: 'Zoe' }
  store.dispatch(setContacts([ann, me, { ...me, name: 'Other' }, { ...ann, id: me.id }]))
  expect(store.list()).toEqual([me, ann])
  store.dispatch(setContacts([ann]))
  store.dispatch(deleteContact(me.id))
  store.dispatch(addContact({ ...me, id: 'other' }))
  expect(store.list()).toEqual([me, ann])
})

it('changes a proven name only together with its proof', () => {
  const store = createTestStore()
  store.dispatch(renameContact({ contactId: 'ann', name: 'Anna' }))
  const added = { contactId: 'ann', address: address('1'), deviceCredentials: group('g') }
  // The contact was renamed while the device was asked about "Ann".
  store.dispatch(addAddress({ ...added, name: 'Ann' }))
  expect(store.read()).toMatchObject({ name: 'Ann', deviceCredentials: group('g') })

  store.dispatch(renameContact({ contactId: 'ann', name: 'Eve' }))
  expect(store.read()?.name).toBe('Ann')
  const deviceCredentials = group('g', 'Eve')
  store.dispatch(renameContact({ contactId: 'ann', name: 'Eve', deviceCredentials }))
  store.dispatch(addAddress({ ...added, address: address('2'), name: 'Ann' }))
  expect(store.read()).toMatchObject({ name: 'Eve', deviceCredentials })

  store.dispatch(deleteAddress({ contactId: 'ann', addressId: '1' }))
  expect(store.read()).toHaveProperty('deviceCredentials')
  store.dispatch(deleteAddress({ contactId: 'ann', addressId: '2' }))
  expect(store.read()).not.toHaveProperty('deviceCredentials')
})

it('drops the proof of a contact without addresses together with the name that it proved', () => {
  const store = createTestStore()
  store.dispatch(setContacts([{ ...ann, deviceCredentials: group('g') }]))
  store.dispatch(renameContact({ contactId: 'ann', name: 'Eve' }))
  expect(store.read()).toEqual({ ...ann, name: 'Eve' })
})

it('brings a contact back that was deleted while the device confirmed an address', () => {
  const store = createTestStore()
  store.dispatch(setContacts([defaultMeContact]))
  const added = { address: address('1'), deviceCredentials: group('g'), name: 'Ann' }
  store.dispatch(addAddress({ ...added, contactId: 'ann' }))
  expect(store.read()).toMatchObject({ name: 'Ann', addresses: [{ id: '1' }] })
})

it('shows no changed address under a name that the device did not confirm for it', () => {
  const store = createTestStore()
  const before = address('1')
  store.dispatch(addAddress({ contactId: 'ann', address: before, deviceCredentials: group('g') }))
  const update = (fields: Partial<ContactAddress>) => {
    store.dispatch(updateAddress({ contactId: 'ann', address: { ...before, ...fields } }))
    return store.read()?.addresses[0]
  }
  const proof = before.device
  expect(update({ address: '0xEe' })).toEqual(before)
  expect(update({ label: 'Savings' })).toEqual(before)
  expect(update({ device: { ...proof, chainId: 137 } })).toEqual(before)
  expect(update({ address: '0xaB' })?.address).toBe('0xaB')
  const device = { ...proof, hmacRest: 'new proof' }
  expect(update({ address: '0xEe', device })).toMatchObject({ address: '0xEe', device })
})

it('keeps the proofs of both when two installations opened a group for one contact', () => {
  const store = createTestStore()
  for (const [id, handle] of [
    ['1', 'g'],
    ['2', 'h'],
    ['3', 'h'],
  ] as const)
    store.dispatch(
      addAddress({ contactId: 'ann', address: address(id), deviceCredentials: group(handle) }),
    )
  expect(store.read()).toMatchObject({ addresses: [{ id: '1' }], deviceCredentials: group('g') })
  expect(store.read('ann-h')).toMatchObject({
    name: 'Ann',
    addresses: [{ id: '2' }, { id: '3' }],
    deviceCredentials: group('h'),
  })
  // As the wallet sync draws them, so that it finds nothing to change.
  const synced = drawContacts(withUnstamped({}, listContactEntries(store.list())))
  expect(synced).toEqual(expect.arrayContaining(store.list()))
})

it('starts with what was stored, without what is damaged', () => {
  const unproven = { ...ann, id: 'eve', addresses: [address('1')] }
  expect(() => parseContact(unproven)).toThrow('Contact addresses require device credentials')
  expect(() => parseContact({ ...ann, name: '   ' })).toThrow('InvalidContactNameError')
  const store = configureStore({ reducer: { contacts: contacts.reducer } })
  const stored = { contacts: [defaultMeContact, unproven, ann] } as unknown as StoredWalletState
  store.dispatch(importWalletState(stored))
  expect(contactsSelector(store.getState())).toEqual([defaultMeContact, ann])
})
