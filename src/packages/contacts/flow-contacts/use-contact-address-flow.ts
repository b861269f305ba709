import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { useSelector } from 'react-redux'
import { switchMap, timer } from 'rxjs'
import { askUntilAnswered } from '#core/async/ask-until-answered.ts'
import { answerInTime } from '#core/async/retry.ts'
import { findAsset } from '#core/crypto-assets/assets-by-network.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import {
  type ContactsRoot,
  contactByIdSelector,
} from '#packages/contacts/entity-contact/contacts.slice.ts'
import type { ContactAddress } from '#packages/wallet-sync/entity-wallet-sync/contacts/contact-entries.ts'
import {
  type InputMethod,
  type ValidateAddress,
  validateAddressSafely,
} from '../platform-contacts/address-entry.ts'
import { useOtherContactsAddresses } from '../platform-contacts/contact-names.ts'
import { findNetworkCurrency } from '../platform-contacts/device-target.ts'
import {
  type AddressDisplayContext,
  type ContactAddressFlowState,
  changeAddress,
  chooseCurrency,
  continueAddressFlow,
  isAddressUnchecked,
  leaveAddressStep,
  startAddressEdit,
  startAddressFlow,
  takeValidation,
  toAddressLabel,
} from './address-flow.ts'

/** Milliseconds after the last key. */
const VALIDATION_DELAY = 300
/** Milliseconds. */
const PATIENCE = 10_000

type Options = { validateAddress: ValidateAddress }
type Start = { contactId: string; prefilled?: { currencyId: string; address: string } }

/**
 * Adds one address to a contact: network, address, name, review, confirmation on the device. The
 * host asks the device while the status is "confirmationRequired", and says how it ended.
 */
export function useContactAddressFlow({ validateAddress }: Options) {
  const [state, setState] = useState<ContactAddressFlowState | null>(null)
  const [isOpeningAddressFlow, setOpening] = useState(false)
  const latestStart = useRef<Start>(undefined)
  const otherAddresses = useOtherContactsAddresses(state?.contactId)
  const contact = useSelector((root: ContactsRoot) =>
    contactByIdSelector(root, state?.contactId ?? ''),
  )

  const validate = useEffectEvent(
    async (currencyId: string, value: string, inputMethod: InputMethod) => {
      tryPausedServices()
      const answer = validateAddressSafely(validateAddress, currencyId, value.trim())
      const result = (await answerInTime(answer, PATIENCE)) ?? { status: 'unavailable' }
      takeResult({ currencyId, value, inputMethod, result })
      if (result.status === 'unavailable') throw new Error('The address cannot be checked')
    },
  )
  const takeResult = useEffectEvent(
    (validated: Omit<Parameters<typeof takeValidation>[1], 'otherAddresses'>) =>
      update(current => takeValidation(current, { ...validated, otherAddresses })),
  )
  const { currencyId, addressEntry } = state ?? {}
  const { value = '', inputMethod = null } = addressEntry ?? {}
  const isUnchecked = addressEntry !== undefined && isAddressUnchecked(addressEntry)
  useEffect(() => {
    if (!currencyId || !isUnchecked) return
    const ask = () => validate(currencyId, value, inputMethod)
    const checking = timer(VALIDATION_DELAY)
      .pipe(switchMap(() => askUntilAnswered(ask, () => {})))
      .subscribe()
    return () => checking.unsubscribe()
  }, [currencyId, isUnchecked, value, inputMethod])

  function update(change: (state: ContactAddressFlowState) => ContactAddressFlowState | null) {
    setState(current => current && change(current))
  }

  async function startForContact(start: Start): Promise<void> {
    latestStart.current = start
    const { contactId, prefilled } = start
    if (!prefilled) return setState(startAddressFlow(contactId))
    setOpening(true)
    const displayContext = await describeAsset(prefilled.currencyId)
    if (latestStart.current !== start) return
    setOpening(false)
    setState(startAddressFlow(contactId, { ...prefilled, displayContext }))
  }

  function close(): void {
    latestStart.current = undefined
    setOpening(false)
    setState(null)
  }

  return {
    /** Nothing as long as no address is being added. */
    state,
    isOpeningAddressFlow,
    startForContact,
    startEditing(contactId: string, address: ContactAddress) {
      close()
      setState(startAddressEdit(contactId, address))
    },
    close,
    onCurrencySelected: (id: string) => update(current => chooseCurrency(current, id)),
    onAddressChange: (value: string, inputMethod: InputMethod) =>
      update(current => changeAddress(current, value, inputMethod)),
    onAddressLabelChange(value: string) {
      const others = contact?.addresses.filter(({ id }) => id !== state?.editedAddress?.id) ?? []
      const labels = others.map(({ label }) => label)
      update(current => ({ ...current, addressLabel: toAddressLabel(value, labels) }))
    },
    onContinueFromAddressDetails: () => update(continueAddressFlow),
    onContinueFromName: () => update(continueAddressFlow),
    onContinueFromReview: () => update(continueAddressFlow),
    onBack: () => update(leaveAddressStep),
    /** Otherwise the user may change something and try again. */
    onConfirmationEnded: (isSaved: boolean) =>
      update(current => (isSaved ? { ...current, status: 'success' } : leaveAddressStep(current))),
  }
}

async function describeAsset(currencyId: string): Promise<AddressDisplayContext> {
  const network = findNetworkCurrency(currencyId)?.name ?? currencyId
  const asset = await findAsset(currencyId)
  return { assetDisplayName: asset?.name ?? network, network: { displayName: network } }
}
