import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { useSendContacts } from '../flow/contacts/send-contacts.ts'
import { useFlowProperties } from '../flow/session/use-flow-properties.ts'
import type { AddressBook } from './address-book.ts'
import { ContactAddressPhaseScreen } from './contact-address-phase-screen.tsx'
import { ContactsList } from './contacts-list.tsx'
import { useSavedAddress } from './use-saved-address.ts'
import { withAddressBook } from './with-address-book.tsx'

/** The screen of `ADD_TO_EXISTING_CONTACT`. */
export const AddToExistingContactStep = withAddressBook(({ addressBook }) => {
  const { addressPhase, ...flow } = useSavedAddress(addressBook, 'existing')
  return (
    <>
      <TrackPage category="Modal send - select existing contact" {...useFlowProperties()} />
      {addressPhase ? (
        <ContactAddressPhaseScreen addressBook={addressBook} addressPhase={addressPhase} />
      ) : (
        <ContactChoice {...flow} addressBook={addressBook} />
      )}
    </>
  )
})

type ContactChoiceProps = Omit<ReturnType<typeof useSavedAddress>, 'addressPhase'> & {
  addressBook: AddressBook
}

function ContactChoice(props: ContactChoiceProps) {
  const { addressBook, isOpeningAddressFlow, startForContact } = props
  const { t } = useTranslation()
  const { contacts } = useSendContacts()
  const [query, search] = useState('')
  const properties = useFlowProperties()

  function select(contactId: string) {
    const contact = contacts.find(({ id }) => id === contactId)
    if (!contact) return
    void track('button_clicked', {
      ...properties,
      button: 'contact',
      page: 'select existing contact',
    })
    startForContact(contact)
  }

  return (
    <ContactsList
      viewModel={addressBook.useContactsList(query)}
      searchQuery={query}
      searchPlaceholder={t('contacts.searchPlaceholder')}
      searchNoResults={t('contacts.searchNoResults')}
      formatAddressCount={count => t('contacts.addressCount', { count })}
      isOpeningAddressFlow={isOpeningAddressFlow}
      onSearchInputChange={search}
      onSelectContact={select}
    />
  )
}
