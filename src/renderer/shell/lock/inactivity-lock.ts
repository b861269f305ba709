import { useEffect } from 'react'
import {
  hasPasswordSelector,
  isLockedSelector,
  lockApp,
} from '#renderer/shell/store/application.slice.ts'
import { autoLockTimeoutSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'

const MINUTE = 60_000
const CHECK_EVERY = 1000

/** The second one stands still while the computer sleeps, the first can be set back. */
const readClocks = () => [Date.now(), performance.now()]

/** Its keys and clicks do not reach this page, but the browser tells it that there were some just now. */
const isAppInUse = () =>
  document.activeElement instanceof HTMLIFrameElement && navigator.userActivation.isActive

/** Asks for the password once nobody has touched the wallet for the time that the user chose. */
export function InactivityLock() {
  const dispatch = useAppDispatch()
  const minutes = useAppSelector(autoLockTimeoutSelector)
  const hasPassword = useAppSelector(hasPasswordSelector)
  const isLocked = useAppSelector(isLockedSelector)
  const isActive = hasPassword && !isLocked && minutes > 0

  useEffect(() => {
    if (!isActive) return
    let lastActivity = readClocks()
    const lockIfDue = () => {
      const now = readClocks()
      const idleTime = Math.max(...now.map((time, clock) => time - (lastActivity[clock] ?? time)))
      const isDue = idleTime >= minutes * MINUTE
      if (isDue) dispatch(lockApp())
      return isDue
    }
    // The movement that wakes the computer comes before the timer, and must not keep it open.
    const noteActivity = () => {
      if (!lockIfDue()) lastActivity = readClocks()
    }
    const check = () => (isAppInUse() ? noteActivity() : lockIfDue())
    const timer = setInterval(check, CHECK_EVERY)
    window.addEventListener('keydown', noteActivity)
    window.addEventListener('mouseover', noteActivity)
    return () => {
      clearInterval(timer)
      window.removeEventListener('keydown', noteActivity)
      window.removeEventListener('mouseover', noteActivity)
    }
  }, [isActive, minutes, dispatch])

  return null
}
