import { Route, Routes } from 'react-router'
import { CountervaluesProvider } from '#core/countervalues/use-countervalues.tsx'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { useCounterValueCurrency } from '#design/host/host.ts'
import { GalleryWallet } from '#renderer/screens/balance/gallery-wallet.tsx'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import AccountPageChoice from './account-page-choice.tsx'
import CryptoAddressesPage from './addresses/crypto-addresses-page.tsx'
import AccountsPage from './classic/list/accounts-page.tsx'

type Props = { path?: string; isOlder?: boolean }

const Wallet = ({ isOlder, ...page }: Props) => (
  <GalleryWallet prepare={isOlder ? showOlderPages : () => {}}>
    <CountervaluesProvider accounts={[]} to={useCounterValueCurrency()} refreshRate={60_000}>
      <Page {...page} />
    </CountervaluesProvider>
  </GalleryWallet>
)

function showOlderPages({ dispatch }: AppStore): void {
  dispatch(setOverride({ key: 'accountDetail', value: { enabled: false } }))
  dispatch(setOverride({ key: 'zvwWallet40', value: { enabled: false } }))
  dispatch(updateSettings({ accountsMode: 'card' }))
}

/** Without a path, that of the account with a token. */
function Page({ path }: Pick<Props, 'path'>) {
  const account = useAppSelector(accountsSelector).find(({ subAccounts }) => subAccounts?.length)
  return (
    <div className="h-560">
      <Routes location={path ?? getAccountUrl(account?.id ?? '')}>
        <Route path="/cryptos" element={<CryptoAddressesPage />} />
        <Route path="/accounts" element={<AccountsPage />} />
        <Route path="/account/:id" element={<AccountPageChoice />} />
      </Routes>
    </div>
  )
}

export const Addresses = () => <Wallet path="/cryptos" />
export const Account = () => <Wallet />
export const OlderCards = () => <Wallet isOlder path="/accounts" />
export const OlderAccount = () => <Wallet isOlder />
