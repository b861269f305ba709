import { useObservable } from '#core/async/use-observable.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { unknownContact } from '#device/signer-kit-address-book/provide-contact.ts'
import { toShownName } from '#packages/domain/entity-contact/name-rules.ts'
import { isSameAddress } from '#packages/domain/entity-contact/same-address.ts'

/** The wallet names whom it pays, but only the device can tell whether the address is theirs. */
export function UnknownContactWarning({ recipient }: { recipient: string }) {
  const { t } = useTranslation()
  const contact = useObservable(unknownContact)
  if (!contact || !isSameAddress(contact.address, recipient)) return null
  const name = toShownName(contact.name)
  return (
    <Banner
      appearance="warning"
      className="mb-16 text-start"
      title={t('TransactionConfirm.unknownContact.title', { name })}
      description={t('TransactionConfirm.unknownContact.description', { name })}
    />
  )
}
