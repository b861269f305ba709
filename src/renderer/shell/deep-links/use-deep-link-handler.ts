import { useContext } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { appLogger } from '#core/log/app-logger.ts'
import { isDeviceBlocked } from '#design/older/motion/device-blocker.ts'
import { isFullWindowRoute } from '#renderer/shell/routes/wallet-layout-routes.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { setDeepLinkUrl } from '#renderer/shell/store/settings/settings.slice.ts'
import { hasCompletedOnboardingSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppStore } from '#renderer/shell/store/use-store.ts'
import { parseDeepLink } from './deep-link-target.ts'
import { FlowOpenersContext } from './flow-openers.ts'
import { openAccountActionForCurrency } from './open-account-action.ts'
import { openedByLink } from './opened-by-link.ts'

/** Opens in the wallet what one of its own links names. */
export function useDeepLinkHandler() {
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const { dispatch, getState } = useAppStore()
  const openers = useContext(FlowOpenersContext)

  /** `isInitial`: the link has waited for the end of the onboarding, whose page it replaces. */
  function handler(link: string, isInitial: boolean): void {
    const target = parseDeepLink(link)
    if (!target) {
      appLogger.warn('a link leads nowhere', link)
      return
    }
    const isInOnboarding =
      isFullWindowRoute(pathname) && !hasCompletedOnboardingSelector(getState())
    if (isInOnboarding) {
      dispatch(setDeepLinkUrl(link))
      return
    }
    // The dialog of an embedded app would go with its page, and what the user then approves lead to nothing.
    if (isDeviceBlocked()) return
    if ('path' in target) {
      void navigate(target.path, { replace: isInitial, state: openedByLink })
    } else if (openers) {
      const { action, currencyId, recipient, amount } = target
      const context = { dispatch, accounts: accountsSelector(getState()), ...openers }
      void openAccountActionForCurrency(action, currencyId, recipient, amount, context)
    }
  }

  return { handler }
}
