import { useLocation } from 'react-router'
import { cn } from '#design/norva/foundations/class-names.ts'
import { pageMargins } from '#renderer/frame/navigation/page-margins.ts'
import { MyWallet } from '#renderer/screens/portfolio/my-wallet/my-wallet.tsx'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import { HistoryButton } from './history-button.tsx'
import { TopBarSearch } from './search/top-bar-search.tsx'
import { UpdaterButton } from './updater-button.tsx'

/** Each piece stands here from the day on that what it leads to is built. */
export function TopBar() {
  const isHome = useLocation().pathname === '/'
  return (
    <header className={cn('flex h-72 shrink-0 items-center gap-12 overflow-hidden', pageMargins)}>
      {hasScreen('/market') && <TopBarSearch />}
      <div className="ms-auto flex shrink-0 items-center gap-12">
        {/* The home page has a banner of its own for it. */}
        {!isHome && <UpdaterButton />}
        {hasScreen('/history') && <HistoryButton />}
        <MyWallet />
      </div>
    </header>
  )
}
