import { useLocation } from 'react-router'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import {
  useAccountFromRoute,
  useIsAccountDetailPage,
} from '#renderer/shell/routes/account-route.ts'
import { AccountDetailPage } from './detail/account-detail-page.tsx'

const AccountPage = lazyPart(() => import('./classic/account/account-page.tsx'))

/** The newer page of an account, except for currencies that still have the older one. */
export default function AccountPageChoice() {
  const { pathname } = useLocation()
  const { account } = useAccountFromRoute()
  const isDetailPage = useIsAccountDetailPage(pathname)
  return isDetailPage || !account ? <AccountDetailPage /> : <AccountPage />
}
