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

/** Asks for the password once nobody has touched the wallet for the time that the user chose. */
export function InactivityLock() {
  const dispatch = useAppDispatch()
  const minutes = useAppSelector(autoLockTimeoutSelector)
  const hasPassword = useAppSelector(hasPasswordSelector)
  const isLocked = useAppSelector(isLockedSelector)
  const isActive = hasPassword && !isLocked && minutes > 0

  useEffect(() => {
    if (!isActive) return
    let lastActivity = Date.now()
    // By the clock: a timer stands still while the computer sleeps.
    const lockIfDue = () => {
      const isDue = Date.now() - lastActivity >= minutes * MINUTE
      if (isDue) dispatch(lockApp())
      return isDue
    }
    // The movement that wakes the computer comes before the timer, and must not keep it open.
    const noteActivity = () => {
      if (!lockIfDue()) lastActivity = Date.now()
    }
    const timer = setInterval(lockIfDue, CHECK_EVERY)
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
