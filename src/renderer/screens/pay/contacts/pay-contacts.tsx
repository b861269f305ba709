import type { ContactAddress } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import { AddContactDialog } from '#renderer/screens/contact-pieces/add-contact/add-contact-dialog.tsx'
import { SignerMismatchDialog } from '#renderer/screens/contact-pieces/intents/signer-mismatch-dialog.tsx'
import { ContactsSyncIntroductionDialog } from '#renderer/screens/contact-pieces/pieces/contacts-sync-introduction-dialog.tsx'
import { AddAddressFlowDialog } from '#renderer/screens/contacts-page/add-address/add-address-flow-dialog.tsx'
import { DeviceIntentExecutorDialog } from '#renderer/screens/device-intents/executor/device-intent-executor-dialog.tsx'
import { ContactAddressPicker } from './contact-address-picker.tsx'
import { PayContactsSection } from './pay-contacts-section.tsx'
import { usePayContacts } from './use-pay-contacts.ts'

export function PayContacts({ payAddress }: { payAddress(address: ContactAddress): void }) {
  const model = usePayContacts(payAddress)
  const { isOpen, ...introduction } = model.talisoSyncIntroduction
  const { dialog, signerMismatchDialog, dieProps } = model.newAddress
  return (
    <>
      <PayContactsSection {...model} />
      <ContactAddressPicker {...model.addressPicker} />
      <AddContactDialog {...model.addContactDialog} />
      <ContactsSyncIntroductionDialog {...introduction} open={isOpen} />
      {dieProps.enabled ? (
        <DeviceIntentExecutorDialog {...dieProps} sourceFlow="contacts" />
      ) : (
        <>
          <AddAddressFlowDialog {...dialog} />
          <SignerMismatchDialog {...signerMismatchDialog} />
        </>
      )}
    </>
  )
}
