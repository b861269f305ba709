import { useEffect, useEffectEvent, useRef } from 'react'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useFlowProperties } from '../flow/session/use-flow-properties.ts'
import type { AddressBook, AddressFlow, ContactFormProps } from './address-book.ts'
import { ContactAddressPhaseScreen } from './contact-address-phase-screen.tsx'
import { useSavedAddress } from './use-saved-address.ts'
import { withAddressBook } from './with-address-book.tsx'

/** The screen of `ADD_NEW_CONTACT`: a name for the contact, then one for the address. */
export const AddNewContactStep = withAddressBook(({ addressBook }) => {
  const { addressPhase, ...flow } = useSavedAddress(addressBook, 'new')
  return (
    <>
      <TrackPage
        category="Add Contact"
        {...useFlowProperties()}
        {...addressBook.analyticsProperties}
      />
      {addressPhase ? (
        <ContactAddressPhaseScreen addressBook={addressBook} addressPhase={addressPhase} />
      ) : (
        <NameForm {...flow} addressBook={addressBook} />
      )}
    </>
  )
})

type NameFormProps = Omit<AddressFlow, 'addressPhase'> & { addressBook: AddressBook }

function NameForm({ addressBook, isOpeningAddressFlow, startForContact }: NameFormProps) {
  const properties = useFlowProperties()
  const report = (event: string, details: Record<string, unknown>) =>
    void track(event, { ...properties, page: 'add contact', ...details })
  const { onOpen, onClose, ...form } = addressBook.useNewContact({
    onSaveSuccess(contact) {
      report('contact_added', { source: 'add_contact', hasCustomPicture: false })
      startForContact(contact)
    },
  })
  useWhileShown(onOpen, onClose)
  useNewNameErrors(form.invalidNameError, error =>
    report('error_displayed', { source: 'add_contact', errorType: errorTypes[error] }),
  )

  return (
    <DialogBody data-testid="send-add-new-contact-step">
      <addressBook.ContactForm
        {...form}
        isSaving={form.isSaving || isOpeningAddressFlow}
        onConfirm={() => {
          report('button_clicked', { button: 'save contact', hasPicture: false })
          form.onConfirm()
        }}
      />
    </DialogBody>
  )
}

type NameError = NonNullable<ContactFormProps['invalidNameError']>

const errorTypes: Record<NameError, string> = {
  DuplicateContactNameError: 'duplicate name',
  InvalidContactNameError: 'invalid name',
}

function useWhileShown(onOpen: () => void, onClose: () => void) {
  const open = useEffectEvent(onOpen)
  const close = useEffectEvent(onClose)
  useEffect(() => {
    open()
    return () => close()
  }, [])
}

/** One that is there from the start is not new. */
function useNewNameErrors(error: NameError | null, onError: (error: NameError) => void) {
  const known = useRef(error)
  const report = useEffectEvent(onError)
  useEffect(() => {
    if (error && error !== known.current) report(error)
    known.current = error
  }, [error])
}
