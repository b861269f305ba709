import { useEffect } from 'react'
import { isDeviceBlocked } from '#design/older/motion/device-blocker.ts'
import {
  hasPasswordSelector,
  isLockedSelector,
  lockApp,
} from '#renderer/shell/store/application.slice.ts'
import { autoLockTimeoutSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { isKeptUnlocked } from './keep-unlocked.ts'

const MINUTE = 60_000
const CHECK_EVERY = 1000
/** A question on the device that nobody answers must not keep the wallet open all night. */
const PATIENCE_WITH_DEVICE = 60 * MINUTE

/** The second one stands still while the computer sleeps, the first can be set back. */
const readClocks = () => [Date.now(), performance.now()]

const timeSince = (clocks: number[]) =>
  Math.max(...readClocks().map((time, clock) => time - (clocks[clock] ?? time)))

/** Its keys and clicks do not reach this page, but the browser tells it that there were some just now. */
const isAppInUse = () =>
  document.activeElement instanceof HTMLIFrameElement && navigator.userActivation.isActive

/** Whoever compares an address on the device, or waits for an update of it, touches nothing here. */
const isDeviceInUse = () => isDeviceBlocked() || isKeptUnlocked()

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
    let lastTouch = lastActivity
    const lockIfDue = () => {
      const isDue = timeSince(lastActivity) >= minutes * MINUTE
      if (isDue) dispatch(lockApp())
      return isDue
    }
    // The movement that wakes the computer comes before the timer, and must not keep it open.
    const noteActivity = () => {
      if (!lockIfDue()) lastActivity = lastTouch = readClocks()
    }
    const check = () => {
      if (isAppInUse()) return noteActivity()
      const isWaiting = isDeviceInUse() && timeSince(lastTouch) < PATIENCE_WITH_DEVICE
      if (!lockIfDue() && isWaiting) lastActivity = readClocks()
    }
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
