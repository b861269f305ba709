import type { ComponentType } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'

export type SyncWalletPromptProps = {
  WalletSyncButton: ComponentType<{ onPress(): void }>
  onWalletSyncPress(): void
  onSkipWalletSyncPress(): void
}

export function SyncWalletPrompt(props: SyncWalletPromptProps) {
  const { WalletSyncButton, onWalletSyncPress, onSkipWalletSyncPress } = props
  const { t } = useTranslation()
  return (
    <DialogBody data-testid="send-add-contact-sync-wallet-step">
      <StatusContent
        preset="spot"
        spotProps={{ icon: Refresh }}
        backgroundTone="info"
        title={t('newSendFlow.addContact.syncWallet.title')}
        description={t('newSendFlow.addContact.syncWallet.description')}
      >
        <div className="flex flex-col gap-12">
          <WalletSyncButton onPress={onWalletSyncPress} />
          <ActionButton
            size="lg"
            isFull
            appearance="gray"
            data-testid="send-add-contact-sync-wallet-later"
            onClick={onSkipWalletSyncPress}
          >
            {t('walletSync.entryPoints.sendFlow.later')}
          </ActionButton>
        </div>
      </StatusContent>
    </DialogBody>
  )
}
