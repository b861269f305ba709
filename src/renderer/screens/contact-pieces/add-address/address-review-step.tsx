import { useTranslation } from '#core/display/use-translation.ts'
import { WholeAddress } from '#design/norva/addresses/whole-address.tsx'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type {
  AddressDisplayContext,
  ContactAddressFlowState,
} from '#packages/contacts/flow-contacts/address-flow.ts'

type AddressReviewStepProps = Pick<ContactAddressFlowState, 'addressEntry' | 'addressLabel'> & {
  displayContext: AddressDisplayContext
  onContinueFromReview(): void
}

export function AddressReviewStep({
  addressEntry,
  addressLabel,
  displayContext: { assetDisplayName, network },
  onContinueFromReview,
}: AddressReviewStepProps) {
  const { t } = useTranslation()
  const rows = {
    'contacts.addAddressReview.addressLabel': (
      <WholeAddress address={addressEntry.resolvedAddress ?? ''} />
    ),
    'contacts.addAddressReview.currencyLabel': assetDisplayName,
    'contacts.addAddressReview.networkLabel': network.displayName,
    'contacts.addAddressReview.nameLabel': addressLabel.label,
  }
  return (
    <div className="flex flex-col gap-24">
      <h2 className="heading-5-semi-bold">{t('contacts.addAddressReview.title')}</h2>
      <dl className="flex flex-col gap-16">
        {Object.entries(rows).map(([key, value]) => (
          <div key={key} className="flex flex-col gap-4">
            <dt className="body-3 text-muted">{t(key)}</dt>
            <dd className="body-2 break-all">{value}</dd>
          </div>
        ))}
      </dl>
      <ActionButton
        size="lg"
        isFull
        data-testid="contacts-address-review-continue"
        onClick={onContinueFromReview}
      >
        {t('contacts.addAddressReview.continue')}
      </ActionButton>
    </div>
  )
}
