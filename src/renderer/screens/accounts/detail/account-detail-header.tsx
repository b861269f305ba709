import { useNavigate } from 'react-router'
import { truncateMiddle } from '#core/display/truncate-middle.ts'
import type { Account } from '#core/model/account.ts'
import { useMaybeAccountName } from '#core/wallet-state/use-account-name.ts'
import { CryptoIcon } from '#design/norva/media/crypto-icon.tsx'
import {
  NavBar,
  NavBarBackButton,
  NavBarTitle,
  NavBarTrailing,
} from '#design/norva/surfaces/headers/nav-bar.tsx'
import { AccountSettingsButton } from './account-settings-button.tsx'

export function AccountDetailHeader({ account }: { account: Account }) {
  const navigate = useNavigate()
  const { currency, freshAddress } = account
  return (
    <NavBar className="sticky -top-16 z-table-header -mx-8 -mt-8 bg-canvas px-8 py-8">
      <NavBarBackButton onClick={() => void navigate(-1)} />
      <div className="flex min-w-0 flex-col gap-2">
        <NavBarTitle data-private>{useMaybeAccountName(account)}</NavBarTitle>
        <span className="flex items-center gap-4 body-3 text-muted" title={freshAddress}>
          {truncateMiddle(freshAddress)}
          <CryptoIcon talisoId={currency.id} ticker={currency.ticker} size={24} />
        </span>
      </div>
      <NavBarTrailing>
        <AccountSettingsButton account={account} />
      </NavBarTrailing>
    </NavBar>
  )
}
