import { useSyncExternalStore } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { getDeviceHolder, listenToDeviceHolder } from '#wallet-api/signing/device-holders.ts'

/** Why a device may not answer: an embedded app speaks with it, or it still waits for its user. */
export function EarlierQuestionHint() {
  const { t } = useTranslation()
  const holder = useSyncExternalStore(listenToDeviceHolder, getDeviceHolder)
  return holder
    ? t('DeviceAction.heldByApp', { name: holder.name })
    : t('DeviceAction.answerEarlierQuestion')
}
