import { useMemo } from 'react'
import { ContactError } from '#packages/contacts/entity-contact/contact-errors.ts'
import {
  contactByIdSelector,
  deleteContact,
  renameContact,
} from '#packages/contacts/entity-contact/contacts.slice.ts'
import { parseContactName } from '#packages/contacts/entity-contact/name-rules.ts'
import type { Contact } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import type { ContactsDeviceIntentPort } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'

type DevicePort = Pick<ContactsDeviceIntentPort, 'renameExternalContact'>

export function useContactEditPorts({ renameExternalContact }: DevicePort) {
  const { dispatch, getState } = useAppStore()
  return useMemo(() => {
    function readContact(id: string): Contact {
      const contact = contactByIdSelector(getState(), id)
      if (!contact) throw new ContactError(`Contact not found: ${id}`)
      return contact
    }
    return {
      edit: {
        /** The device knows only contacts that have addresses. */
        async renameContact(request: { contactId: string; name: string }): Promise<Contact> {
          const { contactId } = request
          const contact = readContact(contactId)
          const name = parseContactName(request.name)
          const isOnDevice = contact.addresses.length > 0
          const deviceCredentials = isOnDevice
            ? await renameExternalContact({ contact, name })
            : undefined
          dispatch(
            renameContact({ contactId, name, ...(deviceCredentials && { deviceCredentials }) }),
          )
          return readContact(contactId)
        },
      },
      deletion: {
        async deleteContact(contactId: string): Promise<void> {
          dispatch(deleteContact(contactId))
        },
      },
    }
  }, [dispatch, getState, renameExternalContact])
}
