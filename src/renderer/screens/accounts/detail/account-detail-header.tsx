import { useState } from 'react'
import { useNavigate } from 'react-router'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { Settings } from '#design/norva/icons/icon-set.tsx'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import {
  NavBar,
  NavBarBackButton,
  NavBarTitle,
  NavBarTrailing,
} from '#design/norva/surfaces/headers/nav-bar.tsx'
import { AccountSettingsDialog } from '../settings/account-settings-dialog.tsx'
import { useDeferredAccountRemoval } from './use-deferred-account-removal.ts'

export function AccountDetailHeader({ account }: { account: Account }) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const [isSettingsOpen, setSettingsOpen] = useState(false)
  const adapter = useDeferredAccountRemoval()
  const { currency, freshAddress } = account
  return (
    <NavBar className="sticky top-0 z-table-header -mx-8 bg-canvas px-8 py-8">
      <NavBarBackButton onClick={() => void navigate(-1)} />
      <div className="flex min-w-0 flex-col gap-2">
        <NavBarTitle>{useMaybeAccountName(account)}</NavBarTitle>
        <span className="flex items-center gap-4 body-3 text-muted" title={freshAddress}>
          {truncateMiddle(freshAddress)}
          <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={24} />
        </span>
      </div>
      <NavBarTrailing>
        <IconButton
          tooltip
          tooltipPlacement="bottom"
          appearance="no-background"
          size="sm"
          icon={Settings}
          aria-label={t('accountDetail.header.settings')}
          onClick={() => setSettingsOpen(true)}
        />
      </NavBarTrailing>
      <AccountSettingsDialog
        account={account}
        adapter={adapter}
        isOpen={isSettingsOpen}
        onClose={() => setSettingsOpen(false)}
      />
    </NavBar>
  )
}
