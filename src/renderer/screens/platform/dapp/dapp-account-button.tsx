import { shortAddress } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Wallet } from '#design/norva/icons/icon-set.tsx'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'
import { useDappAccount } from './use-dapp-account.ts'

/** Which account the dapp sees, and the way to another one. */
export function DappAccountButton({ manifest }: { manifest: KovaAppManifest }) {
  const { t } = useTranslation()
  const { account, choose } = useDappAccount(manifest)
  if (!account) return null
  const { address } = account
  return (
    <ActionButton
      appearance="gray"
      size="sm"
      icon={Wallet}
      aria-label={t('webview.changeAccount', { address })}
      onClick={choose}
    >
      {shortAddress(address)}
    </ActionButton>
  )
}
