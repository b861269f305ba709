import { useEffect, useEffectEvent } from 'react'
import { sendFeatures } from '#core/coin-modules/send-features.ts'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { findNetworkCurrency } from '#packages/contacts/platform-contacts/device-target.ts'
import { listSavableNetworks } from '#renderer/screens/contact-pieces/add-address/savable-networks.ts'
import { useAddressSaving } from '#renderer/screens/contact-pieces/add-address/use-address-saving.ts'
import {
  ContactSignerMismatchError,
  type ContactsDeviceIntentPort,
} from '#renderer/screens/contact-pieces/intents/use-contacts-device-port.ts'
import { useEditUiState } from '#renderer/screens/contact-pieces/intents/use-edit-ui-state.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import type { AddAddressFlowDialogProps } from './add-address-flow-dialog.tsx'
import { useContactsCurrencySelection } from './use-contacts-currency-selection.ts'

/** The dialog in which an address is added or changed. */
export function useAddressDialog(port: ContactsDeviceIntentPort) {
  const feature = useContactsFeature('desktop')
  const ui = useEditUiState()
  const { selectCurrency, cancelCurrencySelection } = useContactsCurrencySelection()
  const sanctionsUrl = useLocalizedWebsiteUrl(getPageUrl('AddressesSanctionedError'))
  const flow = useAddressSaving({
    port,
    onFailed(error) {
      if (error instanceof ContactSignerMismatchError) ui.openSignerMismatchDialog()
    },
  })
  const { state } = flow

  const isSelecting = state?.status === 'selectingCurrency'
  const select = useEffectEvent(async (isLeft: () => boolean) => {
    const chosen = await selectCurrency(listSavableNetworks(feature))
    if (isLeft()) return
    if (chosen) flow.onCurrencySelected(chosen.currencyId)
    else close()
  })
  useEffect(() => {
    if (!isSelecting) return
    let isLeft = false
    void select(() => isLeft)
    return () => {
      isLeft = true
      cancelCurrencySelection()
    }
  }, [isSelecting, cancelCurrencySelection])

  function close(): void {
    flow.close()
    ui.resetEditUiState()
  }

  const network = findNetworkCurrency(state?.currencyId ?? '')
  const dialog: AddAddressFlowDialogProps = {
    ...flow,
    isOpen: state !== null && ui.editUiState === 'edit-open',
    supportsDomain: network !== undefined && sendFeatures.supportsDomain(network),
    onSanctionedAddressLearnMore: sanctionsUrl ? () => openURL(sanctionsUrl) : undefined,
    onClose: close,
  }
  return {
    dialog,
    signerMismatchDialog: {
      isOpen: ui.editUiState === 'signer-mismatch',
      onConnectDifferentDevice: ui.onConnectDifferentDevice,
      onCancel: ui.onSignerMismatchCancel,
    },
    startForContact(contactId: string) {
      ui.openEditDialog()
      void flow.startForContact({ contactId })
    },
    startEditing(...request: Parameters<typeof flow.startEditing>) {
      ui.openEditDialog()
      flow.startEditing(...request)
    },
  }
}
