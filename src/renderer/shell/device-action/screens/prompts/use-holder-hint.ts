import { useSyncExternalStore } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { getDeviceHolder, listenToDeviceHolder } from '#wallet-api/signing/device-holders.ts'

/** Names the embedded app for which the wallet's own jobs on the device wait, if there is one. */
export function useHolderHint(): string | undefined {
  const { t } = useTranslation()
  const holder = useSyncExternalStore(listenToDeviceHolder, getDeviceHolder)
  return holder && t('DeviceAction.heldByApp', { name: holder.name })
}
