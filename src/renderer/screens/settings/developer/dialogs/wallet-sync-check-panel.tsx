import { useEffect, useState } from 'react'
import { useCopyToClipboard } from '#core/browser/use-copy-to-clipboard.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { walletStateSelector } from '#core/wallet-state/wallet-state.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Copy } from '#design/norva/icons/icon-set.tsx'
import { trustchainSelector } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { useSaveJson } from '#renderer/dev/use-save-json.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

/** Tells why a wallet may not sync. The rest of the trustchain holds keys, which nobody may see. */
export function WalletSyncCheckTrustchainPanel() {
  const { t } = useTranslation()
  const { rootId, applicationPath } = useAppSelector(trustchainSelector) ?? {}
  const { walletSyncState, nonImportedAccountInfos } = useAppSelector(walletStateSelector)
  const [isCopied, setCopied] = useState(false)
  const saveJson = useSaveJson()
  const copy = useCopyToClipboard(() => setCopied(true))
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), 3000)
    return () => clearTimeout(timer)
  }, [isCopied])

  const rows = [
    [
      t('settings.developer.debugWalletSync.modal.check.trustchain.name'),
      rootId || t('settings.developer.debugWalletSync.modal.check.trustchain.emptyId'),
    ],
    [
      t('settings.developer.debugWalletSync.modal.check.trustchain.applicationPath'),
      applicationPath ||
        t('settings.developer.debugWalletSync.modal.check.trustchain.emptyApplicationPath'),
    ],
    [
      t('settings.developer.debugWalletSync.modal.check.trustchain.cloudSyncVersion'),
      `v${walletSyncState.version}`,
    ],
    [
      t('settings.developer.debugWalletSync.modal.check.trustchain.uniported'),
      String(nonImportedAccountInfos.length),
    ],
  ] as const

  return (
    <div className="flex flex-col gap-12 body-2 text-base">
      {rows.map(([name, value]) => (
        <div key={name} className="flex items-center gap-8">
          <span className="shrink-0">{name}</span>
          <button
            type="button"
            className="ms-auto min-w-0 cursor-pointer text-end wrap-anywhere text-active outline-focus focus-visible:outline-2"
            onClick={() => copy(value)}
          >
            {value}
          </button>
          <IconButton
            icon={Copy}
            size="xs"
            appearance="no-background"
            aria-label={t('settings.developer.debugWalletSync.modal.check.copy', { name })}
            onClick={() => copy(value)}
          />
        </div>
      ))}
      <div className="flex items-center gap-12">
        <ActionButton
          size="sm"
          onClick={() => void saveJson('talisoSyncInfo.json', Object.fromEntries(rows))}
        >
          {t('settings.developer.debugWalletSync.modal.check.export')}
        </ActionButton>
        <output className="text-success">
          {isCopied && t('settings.developer.debugWalletSync.modal.check.copied')}
        </output>
      </div>
    </div>
  )
}
