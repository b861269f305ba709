import type { ReactNode } from 'react'
import { useLocation } from 'react-router'
import { getPageViewId } from '../layout/wallet-layout-routes.ts'
import { UpdaterBanner } from '../notices/updater/updater-banner.tsx'
import { TopBar } from '../top-bar/top-bar.tsx'
import { MainSideBar } from './main-side-bar.tsx'
import { PageArea } from './page-area.tsx'

/** The frame around the pages of the wallet. */
export function WalletLayout({ children }: { children: ReactNode }) {
  const { pathname } = useLocation()
  return (
    <div className="relative flex h-full">
      <MainSideBar />
      <div id={getPageViewId(pathname)} className="flex min-w-0 grow flex-col">
        <TopBar />
        <PageArea>
          {pathname === '/' && <UpdaterBanner />}
          {children}
        </PageArea>
      </div>
    </div>
  )
}
