import { useTranslation } from '#core/display/use-translation.ts'

/** The network gives an account its name, and the device knows what follows from its key. */
export default function DevicePart() {
  const { t } = useTranslation()
  return <p className="body-3 text-muted">{t('canton.receive.devicePart')}</p>
}
