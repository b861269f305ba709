import { useTranslation } from '#core/display/use-translation.ts'
import { ModalRow } from '../entries/modal-row.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <ModalRow
      title={t('settings.developer.brazeTools.title')}
      desc={t('settings.developer.brazeTools.description')}
      button={t('settings.developer.open')}
      modal="MODAL_BRAZE_TOOLS"
    />
  )
}
