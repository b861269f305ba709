import { useObservable } from '#core/async/use-observable.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { recipientCheck } from '#device/signer-kit-address-book/provide-contact.ts'
import { toShownName } from '#packages/contacts/entity-contact/name-rules.ts'
import { useContacts } from '#packages/contacts/entity-contact/use-contacts.ts'
import {
  isContactsEnabledForCurrency,
  useContactsFeature,
} from '#packages/contacts/platform-contacts/contacts-feature.ts'
import {
  addressesMatch,
  findContactForAddress,
} from '#packages/contacts/platform-contacts/find-contact.ts'

type Props = { recipient: string; currencyId: string }

/**
 * The wallet names whom it pays, but only the device can tell whether the address is theirs. If it is, the
 * device shows the name in its place.
 */
export function RecipientContact({ recipient, currencyId }: Props) {
  const { t } = useTranslation()
  const feature = useContactsFeature('desktop')
  const contact = findContactForAddress(useContacts(), recipient, currencyId)
  const check = useObservable(recipientCheck)
  if (!contact || !isContactsEnabledForCurrency(feature, currencyId) || check?.isRunning)
    return null
  const known = check && addressesMatch(check.address, recipient) ? check.name : undefined
  const { contactName: name, isMe } = contact
  if (known !== undefined && toShownName(known) === name)
    return (
      <p className="mb-16 text-center body-3 text-muted">
        {t('TransactionConfirm.knownContact', { name })}
      </p>
    )
  const texts = `TransactionConfirm.${isMe ? 'unknownOwnAddress' : 'unknownContact'}`
  return (
    <Banner
      appearance="warning"
      className="mb-16 text-start"
      title={t(`${texts}.title`, { name })}
      description={t(`${texts}.description`, { name })}
    />
  )
}
