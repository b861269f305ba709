import { useTranslation } from '#core/display/use-translation.ts'
import { ModalRow } from '../entries/modal-row.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <ModalRow
      title={t('settings.developer.debugWalletSync.title')}
      desc={t('settings.developer.debugWalletSync.description')}
      button={t('settings.developer.debugWalletSync.cta')}
      modal="MODAL_WALLET_SYNC_DEBUGGER"
    />
  )
}
