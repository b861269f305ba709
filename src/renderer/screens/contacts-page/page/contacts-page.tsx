import type { ComponentProps } from 'react'
import { AddContactDialog } from '#renderer/screens/contact-pieces/add-contact/add-contact-dialog.tsx'
import { SignerMismatchDialog } from '#renderer/screens/contact-pieces/intents/signer-mismatch-dialog.tsx'
import type { ContactsDieProps } from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { DeviceIntentExecutorDialog } from '#renderer/screens/device-intents/executor/device-intent-executor-dialog.tsx'
import {
  AddAddressFlowDialog,
  type AddAddressFlowDialogProps,
} from '../add-address/add-address-flow-dialog.tsx'
import { AddressDetailDialog } from '../detail/address-detail-dialog.tsx'
import { DeleteAddressDialog, DeleteContactDialog } from '../editing/confirm-dialog.tsx'
import {
  RenameContactDialog,
  type RenameContactDialogProps,
} from '../editing/rename-contact-dialog.tsx'
import { ContactsPageView, type ContactsPageViewProps } from './contacts-page-view.tsx'

export type ContactsPageProps = ContactsPageViewProps & {
  addContactDialog: ComponentProps<typeof AddContactDialog>
  addAddressFlowDialog: AddAddressFlowDialogProps
  addressDetailDialog: ComponentProps<typeof AddressDetailDialog>
  editDeleteDialogs: {
    renameDialog: RenameContactDialogProps
    deleteDialog: ComponentProps<typeof DeleteContactDialog>
    signerMismatchDialog: ComponentProps<typeof SignerMismatchDialog>
  }
  /** An address is changed in the dialog in which it was added. */
  addressDetailActionsDialogs: {
    deleteDialog: ComponentProps<typeof DeleteAddressDialog>
    signerMismatchDialog: ComponentProps<typeof SignerMismatchDialog>
  }
  dieProps: ContactsDieProps
}

export function ContactsPage(props: ContactsPageProps) {
  const { addContactDialog, addAddressFlowDialog, addressDetailDialog, dieProps, ...rest } = props
  const { editDeleteDialogs, addressDetailActionsDialogs, ...view } = rest
  return (
    <>
      <ContactsPageView {...view} />
      {dieProps.enabled ? (
        <DeviceIntentExecutorDialog {...dieProps} sourceFlow="contacts" />
      ) : (
        <>
          <AddContactDialog {...addContactDialog} />
          <AddressDetailDialog {...addressDetailDialog} />
          <AddAddressFlowDialog {...addAddressFlowDialog} />
          <RenameContactDialog {...editDeleteDialogs.renameDialog} />
          <DeleteContactDialog {...editDeleteDialogs.deleteDialog} />
          <SignerMismatchDialog {...editDeleteDialogs.signerMismatchDialog} />
          <DeleteAddressDialog {...addressDetailActionsDialogs.deleteDialog} />
          <SignerMismatchDialog {...addressDetailActionsDialogs.signerMismatchDialog} />
        </>
      )}
    </>
  )
}
