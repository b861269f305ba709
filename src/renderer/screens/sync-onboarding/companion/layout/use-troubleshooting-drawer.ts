import { useEffect } from 'react'
import type { DeviceModelId } from '#core/device-models/device-model.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { SyncOnboardingTroubleshootingDrawer } from './sync-onboarding-troubleshooting-drawer.tsx'

const PATIENCE = 15_000

/** Helps when the device stays away. */
export function useTroubleshootingDrawer(isLost: boolean, lastKnownDeviceId: DeviceModelId): void {
  useEffect(() => {
    if (!isLost) return
    let isOpen = false
    function close() {
      if (isOpen) setDrawer()
      isOpen = false
    }
    const wait = setTimeout(() => {
      isOpen = true
      setDrawer(
        SyncOnboardingTroubleshootingDrawer,
        { onClose: close, lastKnownDeviceId },
        { onRequestClose: close },
      )
    }, PATIENCE)
    return () => {
      clearTimeout(wait)
      close()
    }
  }, [isLost, lastKnownDeviceId])
}
