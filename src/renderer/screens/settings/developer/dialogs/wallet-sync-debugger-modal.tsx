import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { WalletSyncPlaygroundHost } from '#renderer/screens/wallet-sync/playground/wallet-sync-playground-host.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { WalletSyncCheckTrustchainPanel } from './wallet-sync-check-panel.tsx'

export default function WalletSyncDebuggerModal() {
  const { t } = useTranslation()
  const [tab, setTab] = useState<'checker' | 'generator'>('checker')
  return (
    <Modal
      centered
      name="MODAL_WALLET_SYNC_DEBUGGER"
      width={680}
      render={({ onClose }) => (
        <ModalBody
          onClose={onClose}
          title={t('settings.developer.debugWalletSync.title')}
          render={() => (
            <div className="flex flex-col gap-16">
              <SegmentedControl
                aria-label={t('settings.developer.debugWalletSync.title')}
                selectedValue={tab}
                onSelectedChange={setTab}
              >
                <SegmentedControlButton value="checker">
                  {t('settings.developer.debugWalletSync.modal.check.title')}
                </SegmentedControlButton>
                <SegmentedControlButton value="generator">
                  {t('settings.developer.debugWalletSync.modal.generator')}
                </SegmentedControlButton>
              </SegmentedControl>
              {tab === 'checker' ? (
                <WalletSyncCheckTrustchainPanel />
              ) : (
                <WalletSyncPlaygroundHost />
              )}
            </div>
          )}
        />
      )}
    />
  )
}
