import { useTranslation } from '#core/display/use-translation.ts'

/** The device shows more than the address. */
export default function PrincipalNote() {
  const { t } = useTranslation()
  return <p className="body-3 text-muted">{t('families.internet_computer.principalNote')}</p>
}
