import type { ComponentProps } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { Check } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import type { ContactAddressFlowState } from '#packages/contacts/flow-contacts/address-flow.ts'
import { EmbeddedAssetPicker } from '#renderer/screens/asset-picker/dialog/embedded-asset-picker.tsx'
import { AddressFlowStepContent } from '#renderer/screens/contact-pieces/add-address/address-flow-step-content.tsx'

export type AddAddressFlowDialogProps = Omit<
  ComponentProps<typeof AddressFlowStepContent>,
  'state'
> & {
  isOpen: boolean
  state: ContactAddressFlowState | null
  onBack(): void
  onClose(): void
}

export function AddAddressFlowDialog({
  isOpen,
  state,
  onBack,
  onClose,
  ...steps
}: AddAddressFlowDialogProps) {
  const isSelecting = state?.status === 'selectingCurrency'
  return (
    <Dialog
      open={isOpen}
      height={isSelecting ? 'fixed' : 'fit'}
      onOpenChange={isNowOpen => isNowOpen || onClose()}
    >
      <DialogContent aria-describedby={undefined} data-testid="contacts-add-address-dialog">
        {isSelecting && <EmbeddedAssetPicker />}
        {state?.status === 'success' && <AddressSaved {...state} onClose={onClose} />}
        {state && !isSelecting && state.status !== 'success' && (
          <AddressSteps {...steps} state={state} onBack={onBack} onClose={onClose} />
        )}
      </DialogContent>
    </Dialog>
  )
}

type AddressStepsProps = ComponentProps<typeof AddressFlowStepContent> &
  Pick<AddAddressFlowDialogProps, 'onBack' | 'onClose'>

function AddressSteps({ onBack, onClose, ...steps }: AddressStepsProps) {
  const { t } = useTranslation()
  const isEdited = steps.state.editedAddress !== undefined
  return (
    <>
      <DialogHeader
        title={t(isEdited ? 'contacts.editAddress.title' : 'contacts.addAddress')}
        onBack={isEdited && steps.state.status === 'enteringAddress' ? undefined : onBack}
        onClose={onClose}
      />
      <DialogBody className="pt-4">
        <AddressFlowStepContent {...steps} />
      </DialogBody>
    </>
  )
}

function AddressSaved({
  contactId,
  addressLabel: { label },
  editedAddress,
  onClose,
}: ContactAddressFlowState & { onClose(): void }) {
  const { t } = useTranslation()
  const name = useContacts().find(({ id }) => id === contactId)?.name
  const texts = editedAddress ? 'contacts.editAddress.success' : 'contacts.addAddressSuccess'
  return (
    <>
      <DialogHeader onClose={onClose} />
      <DialogBody>
        <StatusContent
          preset="spot"
          spotProps={{ icon: Check, appearance: 'success' }}
          testID="contacts-address-saved"
          title={
            <DialogTitle asChild>
              <span>{t(`${texts}.title`)}</span>
            </DialogTitle>
          }
          description={t(`${texts}.description`, { name, label })}
          primaryCta={{ label: t('common.close'), onPress: onClose }}
        />
      </DialogBody>
    </>
  )
}
