import { useEffect, useEffectEvent, useState } from 'react'
import { from, retry } from 'rxjs'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { CheckmarkCircle } from '#design/norva/icons/icon-set.tsx'
import { LoadingSpinner } from '#design/norva/media/loading-spinner.tsx'
import { getAppAndVersion } from '#device/device-access/os-requests.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { DeviceAnimation } from '#renderer/shell/device-action/screens/prompts/device-animation.tsx'
import { type Device, getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { shownModelIdSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

const RETRY_INTERVAL = 1000

type Props = { onExit(): void; onDone(): void }

/** Waits beside the solutions until the device answers. */
export function ConnectionWatcher({ onExit, onDone }: Props) {
  const { t } = useTranslation()
  const modelId = useAppSelector(shownModelIdSelector)
  const isConnected = useDeviceAnswer(onDone)

  function leave() {
    void track('USBTroubleshooting user success cta')
    onExit()
  }

  return (
    <aside
      aria-live="polite"
      className="flex h-128 shrink-0 items-center gap-16 overflow-hidden rounded-lg bg-surface px-24"
    >
      {isConnected ? (
        <>
          <CheckmarkCircle size={24} className="text-success" />
          <span className="grow body-1-semi-bold">{t('connectTroubleshooting.connected')}</span>
          <ActionButton size="sm" onClick={leave}>
            {t('common.continue')}
          </ActionButton>
        </>
      ) : (
        <>
          <LoadingSpinner size={16} />
          <span className="grow body-1">{t('connectTroubleshooting.connecting')}</span>
          <div style={{ zoom: 0.6 }}>
            <DeviceAnimation modelId={modelId} action="plugAndPinCode" />
          </div>
        </>
      )}
    </aside>
  )
}

/** A device that is listed may still be out of reach. */
function useDeviceAnswer(onDone: () => void): boolean {
  const device = useAppSelector(getCurrentDevice)
  const [answered, setAnswered] = useState<Device | null>(null)
  const report = useEffectEvent(() => {
    setAnswered(device)
    onDone()
  })
  useEffect(() => {
    if (!device) return
    const answer = withDevice('')(transport => from(getAppAndVersion(transport)))
      .pipe(retry({ delay: RETRY_INTERVAL }))
      .subscribe(() => report())
    return () => answer.unsubscribe()
  }, [device])
  return device !== null && answered === device
}
