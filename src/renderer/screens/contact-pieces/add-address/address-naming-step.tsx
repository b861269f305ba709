import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { AddressInput } from '#design/norva/controls/address-input.tsx'
import { TalisoLogo } from '#design/norva/icons/icon-set.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import type { AddressLabelState } from '#packages/contacts/flow-contacts/address-flow.ts'
import { AddressLabelInput } from './address-label-input.tsx'

type AddressNamingStepProps = {
  /** Shown above the name. */
  address?: string | undefined
  addressLabel: AddressLabelState
  onAddressLabelChange(label: string): void
  onContinueFromName(): void
}

export function AddressNamingStep({
  address,
  addressLabel,
  onAddressLabelChange,
  onContinueFromName,
}: AddressNamingStepProps) {
  const { t } = useTranslation()
  const isNamed = addressLabel.status === 'valid'
  return (
    <form
      noValidate
      className="flex flex-col gap-24"
      onSubmit={event => {
        event.preventDefault()
        if (isNamed) onContinueFromName()
      }}
    >
      {address && (
        <AddressInput
          readOnly
          prefix=""
          aria-label={t('contacts.addAddressReview.addressLabel')}
          value={address}
          status="success"
          helperText={t('contacts.addAddressEntry.validAddress')}
        />
      )}
      <AddressLabelInput
        autoFocus
        addressLabel={addressLabel}
        onAddressLabelChange={onAddressLabelChange}
      />
      {!address && (
        <Banner
          aria-label={t('contacts.addAddressName.namingDisclaimerAccessibilityLabel')}
          description={t('contacts.addAddressName.namingDisclaimer')}
        />
      )}
      {!addressLabel.value.trim() && (
        <p className="-mb-12 text-center body-3 text-muted">{t('contacts.nameMissing')}</p>
      )}
      <ActionButton
        type="submit"
        size="lg"
        isFull
        icon={TalisoLogo}
        disabled={!isNamed}
        data-testid="contacts-address-name-continue"
      >
        {t('contacts.addAddressName.continueToReview')}
      </ActionButton>
    </form>
  )
}
