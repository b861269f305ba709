import { Navigate } from 'react-router'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { ContactsPage } from './contacts-page.tsx'
import { useContactsPage } from './use-contacts-page.ts'

export default function ContactsRoute() {
  const { isEnabled } = useContactsFeature('desktop')
  return isEnabled ? <AddressBook /> : <Navigate replace to="/" />
}

const AddressBook = () => <ContactsPage {...useContactsPage()} />
