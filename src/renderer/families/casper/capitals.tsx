import { useTranslation } from '#core/display/use-translation.ts'

/** The device may write an address with its checksum. */
export default function Capitals() {
  const { t } = useTranslation()
  return <p className="body-3 text-muted">{t('families.casper.capitals')}</p>
}
