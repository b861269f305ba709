import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { TopBar } from '#renderer/frame/top-bar/top-bar.tsx'
import {
  NotStoredBanner,
  WithheldAccountsBanner,
} from '#renderer/shell/notices/storage/storage-banners.tsx'
import { UpdaterBanner } from '#renderer/shell/notices/updater/updater-banner.tsx'
import { SIDEBAR_ROUTES } from '#renderer/shell/routes/side-bar-routes.ts'
import { getPageViewId } from '#renderer/shell/routes/wallet-layout-routes.ts'
import { MainSideBar } from './main-side-bar.tsx'
import { PageArea } from './page-area.tsx'

/** Where a missing account is missed. */
const accountPages: string[] = [
  SIDEBAR_ROUTES.home,
  SIDEBAR_ROUTES.accounts,
  SIDEBAR_ROUTES.cryptos,
]

/** The frame around the pages of the wallet. */
export function WalletLayout({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  return (
    <div className="relative flex h-full">
      <MainSideBar />
      <div id={getPageViewId(pathname)} className="flex min-w-0 grow flex-col">
        <TopBar />
        <PageArea>
          <div className="mb-24 flex flex-col gap-12 empty:hidden">
            <NotStoredBanner />
            {accountPages.includes(pathname) && (
              <>
                <WithheldAccountsBanner isNewer />
                <WithheldAccountsBanner isNewer={false} />
              </>
            )}
            {pathname === '/' && <UpdaterBanner />}
          </div>
          {children}
        </PageArea>
      </div>
    </div>
  )
}
