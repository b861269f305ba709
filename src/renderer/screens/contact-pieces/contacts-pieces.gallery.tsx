import { configureStore } from '@reduxjs/toolkit'
import { useEffect, useEffectEvent, useState } from 'react'
import { Provider } from 'react-redux'
import {
  addAddress,
  addContact,
  contacts,
} from '#packages/contacts/entity-contact/contacts.slice.ts'
import { createContactUseCase } from '#packages/contacts/flow-contacts/create-contact.ts'
import { useContactAddressFlow } from '#packages/contacts/flow-contacts/use-contact-address-flow.ts'
import { useCreateContactDialog } from '#packages/contacts/flow-contacts/use-create-contact-dialog.ts'
import type { ValidateAddress } from '#packages/contacts/platform-contacts/address-entry.ts'
import { AddressFlowStepContent } from './add-address/address-flow-step-content.tsx'
import { AddContactDialog } from './add-contact/add-contact-dialog.tsx'
import { AddContactForm } from './add-contact/add-contact-form.tsx'
import { ContactAvatar } from './pieces/contact-avatar.tsx'
import { ContactsSyncIntroductionDialog } from './pieces/contacts-sync-introduction-dialog.tsx'

const payee = '0x1111111111111111111111111111111111111111'
const device = { blockchainFamily: 'evm', chainId: 1, hmacRest: 'ab' }

function createGalleryStore() {
  const store = configureStore({ reducer: { contacts: contacts.reducer } })
  store.dispatch(addContact({ id: 'ann', name: 'Ann Lee', addresses: [], isMe: false }))
  store.dispatch(
    addAddress({
      contactId: 'ann',
      deviceCredentials: { groupHandle: 'aa', hmacProof: 'bb' },
      address: { id: '1', currencyId: 'ethereum', label: 'Main', address: payee, device },
    }),
  )
  return store
}
const store = createGalleryStore()

export const Avatars = () => (
  <div className="flex gap-16">
    {['Ann Lee', 'Bob', '42', 'Carol de Vries'].map(name => (
      <ContactAvatar key={name} contactId={name} name={name} isMe={false} size="md" />
    ))}
    <ContactAvatar contactId="me" name="Me" isMe size="md" />
  </div>
)

function NameForm() {
  const contactCreation = createContactUseCase({ ...store, generateId: () => crypto.randomUUID() })
  const { isOpen, onOpen, onClose, ...form } = useCreateContactDialog({
    contactCreation,
    onSaveSuccess() {},
  })
  return (
    <div className="flex w-400 flex-col gap-24">
      <AddContactForm {...form} />
      <button type="button" onClick={onOpen}>
        As a dialog
      </button>
      <AddContactDialog {...form} isOpen={isOpen} onClose={onClose} />
    </div>
  )
}
export const NewContact = () => (
  <Provider store={store}>
    <NameForm />
  </Provider>
)

const validateAddress: ValidateAddress = async ({ address }) => {
  if (address === 'bad') return { status: 'sanctioned', isDomain: false }
  const isDomain = address.endsWith('.eth')
  if (!isDomain && !address.startsWith('0x')) return { status: 'invalid_format', isDomain }
  return { status: 'valid', isDomain, resolvedAddress: isDomain ? `${payee}2` : address }
}

function AddressSteps({ address }: { address?: string }) {
  const flow = useContactAddressFlow({ validateAddress })
  const start = useEffectEvent(async () => {
    const prefilled = address ? { currencyId: 'ethereum', address } : undefined
    await flow.startForContact({ contactId: 'contact-me', prefilled })
    if (!address) flow.onCurrencySelected('ethereum')
  })
  useEffect(() => void start(), [])
  return (
    <div className="w-400">
      {flow.state?.status === 'confirmationRequired' && 'Confirm on the device'}
      {flow.state && (
        <AddressFlowStepContent
          {...flow}
          state={flow.state}
          supportsDomain
          onSanctionedAddressLearnMore={() => {}}
        />
      )}
    </div>
  )
}
export const TypedAddress = () => (
  <Provider store={store}>
    <AddressSteps />
  </Provider>
)
export const KnownAddress = () => (
  <Provider store={store}>
    <AddressSteps address={payee} />
  </Provider>
)

export const SyncFirst = () => {
  const [isOpen, setOpen] = useState(true)
  const close = () => setOpen(false)
  return <ContactsSyncIntroductionDialog open={isOpen} onActivate={close} onDismiss={close} />
}
