import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import type { AddressBook, AddressPhase } from './address-book.ts'

type Props = {
  addressBook: Pick<AddressBook, 'AddressForm' | 'DeviceIntent'>
  addressPhase: AddressPhase
}

/** Names the address and has the device register it. The address itself is known. */
export function ContactAddressPhaseScreen({ addressBook, addressPhase }: Props) {
  const { AddressForm, DeviceIntent } = addressBook
  const { dieProps, ...form } = addressPhase
  if (dieProps.enabled) {
    return (
      <DialogBody>
        <DeviceIntent {...dieProps} sourceFlow="contacts" />
      </DialogBody>
    )
  }
  return (
    <DialogBody data-testid="send-add-new-contact-address-step">
      <AddressForm {...form} onAddressChange={ignore} onContinueFromAddressDetails={ignore} />
    </DialogBody>
  )
}

const ignore = () => {}
