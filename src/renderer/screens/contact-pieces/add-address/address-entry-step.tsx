import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { AddressInput } from '#design/norva/controls/address-input.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import type { AddressLabelState } from '#packages/contacts/flow-contacts/address-flow.ts'
import {
  type AddressEntry,
  type AddressInputLabels,
  applyPaste,
  getAddressInputPresentation,
} from '#packages/contacts/platform-contacts/address-entry.ts'
import { AddressLabelInput } from './address-label-input.tsx'

type AddressEntryStepViewProps = {
  addressEntry: AddressEntry
  addressLabel: AddressLabelState
  /** There is something to continue with. */
  isDone: boolean
  /** A domain's name may stand for the address. */
  supportsDomain: boolean
  onAddressChange(address: string, inputMethod: 'manual' | 'paste'): void
  onAddressLabelChange(label: string): void
  onContinueFromAddressDetails(): void
  /** Without it there is nothing more to read about sanctions. */
  onSanctionedAddressLearnMore?: (() => void) | undefined
}

export function AddressEntryStepView({
  addressEntry,
  addressLabel,
  isDone,
  supportsDomain,
  onAddressChange,
  onAddressLabelChange,
  onContinueFromAddressDetails,
  onSanctionedAddressLearnMore,
}: AddressEntryStepViewProps) {
  const { t } = useTranslation()
  const { inputStatus, helperText, showEnsDisclaimer } = getAddressInputPresentation(
    addressEntry,
    useAddressInputLabels(),
  )
  const isSanctioned = addressEntry.status === 'invalid' && addressEntry.error === 'sanctioned'
  return (
    <form
      noValidate
      className="flex flex-col gap-24"
      onSubmit={event => {
        event.preventDefault()
        if (isDone) onContinueFromAddressDetails()
      }}
    >
      <AddressInput
        autoFocus
        prefix=""
        data-testid="contacts-address-input"
        aria-label={t('contacts.addAddressReview.addressLabel')}
        placeholder={t(
          supportsDomain
            ? 'contacts.addAddressEntry.addressOrNamePlaceholder'
            : 'contacts.addAddressEntry.addressPlaceholder',
        )}
        value={addressEntry.value}
        status={inputStatus}
        helperText={helperText}
        autoComplete="off"
        autoCorrect="off"
        spellCheck={false}
        onChange={({ target }) => onAddressChange(target.value, 'manual')}
        onPaste={event => {
          event.preventDefault()
          onAddressChange(applyPaste(addressEntry.value, event), 'paste')
        }}
      />
      <AddressLabelInput
        hasTooltip
        addressLabel={addressLabel}
        onAddressLabelChange={onAddressLabelChange}
      />
      {showEnsDisclaimer && (
        <Banner
          title={t('contacts.addAddressEntry.ensDisclaimer.title')}
          description={t('contacts.addAddressEntry.ensDisclaimer.description')}
        />
      )}
      {isSanctioned && onSanctionedAddressLearnMore && (
        <SanctionedAddressBanner
          description={t('contacts.addAddressEntry.sanctionedDescription')}
          actionLabel={t('contacts.addAddressEntry.sanctionedLearnMore')}
          onAction={onSanctionedAddressLearnMore}
        />
      )}
      {addressEntry.status === 'valid' && !addressLabel.value.trim() && (
        <p className="-mb-12 text-center body-3 text-muted">{t('contacts.nameMissing')}</p>
      )}
      <ActionButton
        type="submit"
        size="lg"
        isFull
        disabled={!isDone}
        data-testid="contacts-address-continue"
      >
        {t('contacts.addAddressReview.continue')}
      </ActionButton>
    </form>
  )
}

type SanctionedAddressBannerProps = {
  description: string
  actionLabel: string
  onAction(): void
  testID?: string
}

export const SanctionedAddressBanner = ({
  description,
  actionLabel,
  onAction,
  testID = 'contacts-sanctioned-address',
}: SanctionedAddressBannerProps) => (
  <Banner
    appearance="error"
    data-testid={testID}
    description={description}
    primaryAction={
      <ActionButton appearance="transparent" size="sm" onClick={onAction}>
        {actionLabel}
      </ActionButton>
    }
  />
)

function useAddressInputLabels(): AddressInputLabels {
  const { t } = useTranslation()
  return {
    validatingAddress: t('contacts.addAddressEntry.validatingAddress'),
    validAddress: t('contacts.addAddressEntry.validAddress'),
    invalidAddress: t('contacts.addAddressEntry.invalidAddress'),
    noChecksum: t('errors.NoAddressChecksum.title'),
    wrongChecksum: t('errors.WrongAddressChecksum.title'),
    domainNotFound: t('contacts.addAddressEntry.domainNotFound'),
    sanctionedAddress: t('contacts.addAddressEntry.sanctionedAddress'),
    duplicateAddress: name => t('contacts.addAddressEntry.duplicateAddress', { name }),
    validationUnavailable: t('contacts.addAddressEntry.validationUnavailable'),
  }
}
