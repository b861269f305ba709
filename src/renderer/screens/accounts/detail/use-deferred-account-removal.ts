import { useEffect, useEffectEvent, useRef } from 'react'
import { useLocation, useNavigate } from 'react-router'
import type { Account } from '#core/model/account.ts'
import { getAccountUrl } from '#renderer/shell/routes/account-paths.ts'
import type { AccountSettingsAdapter } from '../settings/account-settings-adapter.ts'
import { useAccountSettingsAdapter } from '../settings/use-account-settings-adapter.ts'

/** Removes the account once its page is gone: the page never has to show a missing account. */
export function useDeferredAccountRemoval(): AccountSettingsAdapter {
  const adapter = useAccountSettingsAdapter()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const pending = useRef<Account>(undefined)

  const leave = () => void (canGoBack() ? navigate(-1) : navigate('/', { replace: true }))
  const leaveAgain = useEffectEvent((path: string) => {
    const url = pending.current && getAccountUrl(pending.current.id)
    if (url && (path === url || path.startsWith(`${url}/`))) leave()
  })
  const finish = useEffectEvent(() => {
    if (pending.current) adapter.removeAccount(pending.current)
    pending.current = undefined
  })
  useEffect(() => leaveAgain(pathname), [pathname])
  useEffect(() => () => finish(), [])

  return {
    ...adapter,
    removeAccount(account) {
      pending.current = account
      leave()
    },
  }
}

/** The router counts its entries there. */
function canGoBack(): boolean {
  const index: unknown = window.history.state?.idx
  return typeof index === 'number' && index > 0
}
