import { FlowAt } from '../entry/flow-at.tsx'
import { SendContactsContext } from '../flow/contacts/send-contacts.ts'
import { SendFlowDialogBody } from '../flow/dialog/send-flow-dialog-body.tsx'
import type { SendFlowStep } from '../flow/steps.ts'
import type { AddressBook } from './address-book.ts'
import { makeFakeAddressBook } from './fake-address-book.tsx'

const contacts = [
  { id: 'me', name: 'Me', isMe: true },
  ...['Ann', 'Bob', 'Carol', 'Dave', 'Erin', 'Frank'].map(name => ({ id: name, name })),
]

const show = (step: SendFlowStep, members?: (book: AddressBook) => Partial<AddressBook>) => () => {
  const book = makeFakeAddressBook(contacts)
  const addressBook = { ...book, ...members?.(book) }
  return (
    <SendContactsContext value={{ isEnabled: true, contacts, addressBook }}>
      <FlowAt step={step}>
        <SendFlowDialogBody isOpen />
      </FlowAt>
    </SendContactsContext>
  )
}

export const Choice = show('ADD_CONTACT')
export const SyncFirst = show('ADD_CONTACT', ({ useSyncEntryPoint }) => ({
  useSyncEntryPoint: () => ({ ...useSyncEntryPoint(), shouldDisplayEntryPoint: true }),
}))
export const NewContact = show('ADD_NEW_CONTACT')
export const ExistingContact = show('ADD_TO_EXISTING_CONTACT')
