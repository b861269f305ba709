// @vitest-environment jsdom
import { combineReducers, configureStore } from '@reduxjs/toolkit'
import { act, cleanup, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import {
  contacts,
  contactsSelector,
  setContacts,
} from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import type {
  AddressValidationResult,
  ValidateAddress,
} from '../platform-contacts/address-entry.ts'
import { isAddressEntered, startAddressEdit, toAddressLabel } from './address-flow.ts'
import { createContactUseCase } from './create-contact.ts'
import { saveContactAddress } from './save-contact-address.ts'
import { useContactAddressFlow } from './use-contact-address-flow.ts'
import { useCreateContactDialog } from './use-create-contact-dialog.ts'

vi.mock('#core/display/use-translation.ts', () => {
  const t = (key: string, { name = '' } = {}) => (name ? `${key}(${name})` : key)
  return { useTranslation: () => ({ t }) }
})

const device = { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' }
const ann: Contact = {
  id: 'ann',
  name: 'Ann',
  isMe: false,
  deviceCredentials: { groupHandle: 'aa', hmacProof: 'bb' },
  addresses: [{ id: 'a', currencyId: 'ethereum', label: 'Main', address: '0xAnn', device }],
}
const bob: Contact = { id: 'bob', name: 'Bob', isMe: false, addresses: [] }

function createTestStore() {
  const store = configureStore({ reducer: combineReducers({ contacts: contacts.reducer }) })
  store.dispatch(setContacts([ann, bob]))
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  return { ...store, wrapper }
}

beforeEach(() => void vi.useFakeTimers())
afterEach(() => {
  cleanup()
  vi.useRealTimers()
})
const settle = () => act(() => vi.advanceTimersByTimeAsync(1000))

/** Only "0x…" is an address here, and only on Ethereum. */
const validateAddress: ValidateAddress = async ({ currencyId, address }) => {
  if (address === 'down') throw new Error('no answer')
  if (address === 'nobody.eth') return { status: 'domain_not_found' }
  const isDomain = address.endsWith('.eth')
  if (currencyId !== 'ethereum' || !(isDomain || address.startsWith('0x')))
    return { status: 'invalid_format', isDomain }
  if (address === '0xBad') return { status: 'sanctioned', isDomain }
  return { status: 'valid', isDomain, resolvedAddress: isDomain ? '0xANN' : address }
}

function startFlow(contactId = 'bob', validate = validateAddress) {
  const store = createTestStore()
  const { result } = renderHook(() => useContactAddressFlow({ validateAddress: validate }), store)
  act(() => void result.current.startForContact({ contactId }))
  const change = (text: string) => act(() => result.current.onAddressChange(text, 'manual'))
  return { store, change, flow: () => result.current, state: () => result.current.state }
}

test.each([
  ['tron', '0xAnn', { error: 'invalid_format' }],
  ['ethereum', 'TAnn', { error: 'invalid_format' }],
  ['ethereum', 'nobody.eth', { error: 'domain_not_found', inputMethod: 'ens' }],
  ['ethereum', '0xBad', { error: 'sanctioned' }],
  ['ethereum', ' 0xaNN ', { error: 'duplicate_address', contactName: 'Ann' }],
  ['ethereum', 'ann.eth', { error: 'duplicate_address', inputMethod: 'ens' }],
  ['ethereum', 'down', { status: 'unavailable' }],
  ['ethereum', '0xBob', { status: 'valid', resolvedAddress: '0xBob', inputMethod: 'manual' }],
  ['ethereum', '  ', { status: 'empty' }],
])('on %s the address "%s" gives %o', async (currencyId, address, entry) => {
  const { flow, change, state } = startFlow()
  act(() => flow().onCurrencySelected(currencyId))
  change(address)
  await settle()
  expect(state()?.addressEntry).toMatchObject(entry)
  act(() => flow().onContinueFromAddressDetails())
  const isValid = 'status' in entry && entry.status === 'valid'
  expect(state()?.status).toBe(isValid ? 'namingAddress' : 'enteringAddress')
})

test('an address is checked once its service is back', async () => {
  const validate = vi.fn(validateAddress).mockReturnValueOnce(new Promise(() => {}))
  const { flow, change, state } = startFlow('bob', validate)
  act(() => flow().onCurrencySelected('ethereum'))
  change('0xBob')
  await act(() => vi.advanceTimersByTimeAsync(11_000))
  expect(state()?.addressEntry.status).toBe('unavailable')
  await act(() => vi.advanceTimersByTimeAsync(2000))
  expect(state()?.addressEntry).toMatchObject({ status: 'valid', resolvedAddress: '0xBob' })
})

test('an answer about another text or network is not taken for that of now', async () => {
  const answers: Record<string, (result: AddressValidationResult) => void> = {}
  const { flow, change, state } = startFlow('bob', ({ currencyId, address }) => {
    return new Promise(resolve => (answers[`${currencyId} ${address}`] = resolve))
  })
  const valid = (resolvedAddress: string) =>
    ({ status: 'valid', resolvedAddress, isDomain: false }) as const
  act(() => flow().onCurrencySelected('ethereum'))
  change('0x1')
  await settle()
  change('0x2')
  await settle()
  answers['ethereum 0x2']?.(valid('0x2'))
  answers['ethereum 0x1']?.(valid('0x1'))
  await settle()
  expect(state()?.addressEntry.resolvedAddress).toBe('0x2')

  act(() => flow().onCurrencySelected('tron'))
  expect(state()?.addressEntry.status).toBe('validating')
  await settle()
  change('0x3')
  await settle()
  act(() => flow().onCurrencySelected('ethereum'))
  answers['tron 0x3']?.(valid('0x3'))
  await settle()
  expect(state()?.addressEntry.status).toBe('validating')
})

test('an address is saved once it has a name of its own and the device agreed', async () => {
  const { flow, change, state, store } = startFlow('ann')
  act(() => flow().onCurrencySelected('ethereum'))
  change('0xNew')
  await settle()
  act(() => flow().onAddressLabelChange(' main'))
  act(() => flow().onContinueFromAddressDetails())
  expect(state()).toMatchObject({
    status: 'enteringAddress',
    addressLabel: { validationError: 'DuplicateContactAddressLabelError' },
  })
  act(() => flow().onAddressLabelChange(' Savings '))
  act(() => flow().onContinueFromAddressDetails())
  expect(state()?.status).toBe('confirmationRequired')
  act(() => flow().onConfirmationEnded(false))
  expect(state()?.status).toBe('enteringAddress')

  const { addressEntry, addressLabel } = state() ?? {}
  saveContactAddress(store.dispatch, {
    contact: ann,
    currencyId: 'ethereum',
    label: addressLabel?.label ?? '',
    address: addressEntry?.resolvedAddress ?? '',
    registered: {
      addressDeviceContext: { ...device, hmacRest: 'cd' },
      deviceCredentials: { groupHandle: 'aa', hmacProof: 'bb' },
    },
  })
  const saved = contactsSelector(store.getState()).find(({ id }) => id === 'ann')
  expect(saved?.addresses[1]).toMatchObject({ label: 'Savings', address: '0xNew' })
})

test('an address is only saved again when something about it has changed', () => {
  const [before] = ann.addresses
  if (!before) throw new Error('Ann has no address')
  const state = startAddressEdit(ann.id, before)
  expect(isAddressEntered(state)).toBe(false)
  expect(isAddressEntered({ ...state, addressLabel: toAddressLabel('Shop', []) })).toBe(true)
})

test('whoever pays an address only names it, and sees it once more', async () => {
  const { flow, state } = startFlow()
  const prefilled = { currencyId: 'ethereum', address: '0xNew' }
  await act(() => flow().startForContact({ contactId: 'bob', prefilled }))
  expect(state()).toMatchObject({
    status: 'namingAddress',
    displayContext: { assetDisplayName: 'Ethereum', network: { displayName: 'Ethereum' } },
  })
  act(() => flow().onAddressLabelChange('Main'))
  act(() => flow().onContinueFromName())
  expect(state()?.status).toBe('reviewingAddress')
  act(() => flow().onContinueFromReview())
  expect(state()?.status).toBe('confirmationRequired')
  for (const status of ['reviewingAddress', 'namingAddress', undefined]) {
    act(() => flow().onBack())
    expect(state()?.status).toBe(status)
  }
})

test('a contact is created under a name that nobody else has', async () => {
  const store = createTestStore()
  const onInvalidNameErrorDisplayed = vi.fn()
  const onSaveSuccess = vi.fn(() => {
    throw new Error('the host fails')
  })
  vi.spyOn(console, 'error').mockImplementation(() => {})
  const contactCreation = createContactUseCase({ ...store, generateId: () => '1' })
  const { result } = renderHook(
    () =>
      useCreateContactDialog({
        contactCreation,
        onSaveSuccess,
        callbacks: { onInvalidNameErrorDisplayed },
      }),
    store,
  )
  const type = (name: string) => act(() => result.current.onDraftNameChange(name))
  act(() => result.current.onOpen())
  for (const name of [' ann ', 'ANN', 'me']) {
    type(name)
    expect(result.current).toMatchObject({
      invalidNameError: 'DuplicateContactNameError',
      isConfirmEnabled: false,
    })
  }
  expect(onInvalidNameErrorDisplayed).toHaveBeenCalledTimes(1)
  type('   ')
  expect(result.current).toMatchObject({ invalidNameError: null, isConfirmEnabled: false })
  type('é')
  expect(onInvalidNameErrorDisplayed).toHaveBeenCalledTimes(2)
  expect(result.current.avatarInitial).toBe('É')

  type(`${'Zoe '.repeat(10)}`)
  expect(result.current.draftName).toHaveLength(32)
  type(' Zoe ')
  await act(async () => {
    const twice = [result.current.onConfirm(), result.current.onConfirm()]
    expect(await Promise.all(twice)).toEqual([
      expect.objectContaining({ id: 'contact-1' }),
      undefined,
    ])
  })
  expect(result.current).toMatchObject({ isOpen: false, draftName: '', isSaving: false })
  expect(onInvalidNameErrorDisplayed).toHaveBeenCalledTimes(2)
  expect(contactsSelector(store.getState()).at(-1)).toMatchObject({ name: 'Zoe', addresses: [] })
})
