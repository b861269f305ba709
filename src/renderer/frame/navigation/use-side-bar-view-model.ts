import { type RefObject, useContext, useEffect, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { setCurrentRouteName, track } from '#core/analytics/track.ts'
import { useFeature, useWallet40Flags } from '#core/feature-flags/use-feature.tsx'
import { SCROLL_TO_TOP_EVENT } from '#design/older/utility-layout/scroll-to-top-event.ts'
import { hasScreen } from '#renderer/shell/routes/route-table.ts'
import {
  getAccountsEntryRoute,
  getActiveEntry,
  isSideBarKey,
  SIDEBAR_ROUTES,
  SIDEBAR_TRACKING_NAMES,
  type SideBarKey,
} from '#renderer/shell/routes/side-bar-routes.ts'
import { EmbeddedAppsContext } from '#renderer/shell/stake-programs/embedded-apps.ts'
import { useEarnMenuLabel } from '#renderer/shell/stake-programs/use-earn-menu-label.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { sidebarCollapsedSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useAutoCollapse } from './use-auto-collapse.ts'

const CARD_APP_ID = 'cl-card'

export type SideBarViewModel = ReturnType<typeof useSideBarViewModel>

export function useSideBarViewModel() {
  const location = useLocation()
  const navigate = useNavigate()
  const { shouldDisplayAssetSection } = useWallet40Flags('desktop')
  const apps = useContext(EmbeddedAppsContext)
  const isPayTabEnabled = useFeature('zvwPayTab').enabled
  const activeEntry = getActiveEntry(location, shouldDisplayAssetSection)
  const navRef = useRef<HTMLElement>(null)
  useBlurWithWindow(navRef)

  const getPath = (entry: SideBarKey) =>
    entry === 'accounts' ? getAccountsEntryRoute(shouldDisplayAssetSection) : SIDEBAR_ROUTES[entry]

  function handleActiveChange(entry: string) {
    if (!isSideBarKey(entry) || entry === 'discover') return
    const { pathname } = location
    const path = getPath(entry)
    if (path !== pathname) {
      setCurrentRouteName('sidebar')
      void navigate(path)
    } else if (entry === 'home') {
      window.dispatchEvent(new CustomEvent(SCROLL_TO_TOP_EVENT))
    }
    void track('menuentry_clicked', {
      entry: SIDEBAR_TRACKING_NAMES[entry],
      page: pathname,
      flagged: false,
    })
  }

  return {
    navRef,
    collapsed: useAppSelector(sidebarCollapsedSelector),
    handleCollapsedChange: useAutoCollapse(),
    // The card's pages belong to the pay page, where there is one.
    active: isPayTabEnabled && activeEntry === 'card' ? 'paytab' : activeEntry,
    handleActiveChange,
    /** Entries whose screens are not built lead nowhere. */
    hasRoom: (entry: SideBarKey) => hasScreen(getPath(entry)),
    earnLabel: useEarnMenuLabel(),
    isPayTabEnabled,
    isAccountsDisabled: useAppSelector(state => accountsSelector(state).length === 0),
    isCardDisabled: !apps?.findManifest(CARD_APP_ID),
    isDiscoverDisabled: true,
  }
}

/** Otherwise the ring around the last entry would still be there when the user comes back. */
function useBlurWithWindow(area: RefObject<HTMLElement | null>): void {
  useEffect(() => {
    function blur() {
      const { activeElement } = document
      if (activeElement instanceof HTMLElement && area.current?.contains(activeElement)) {
        activeElement.blur()
      }
    }
    window.addEventListener('blur', blur)
    return () => window.removeEventListener('blur', blur)
  }, [area])
}
