import { useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { catchError, from, map, type Observable, of, switchMap, timer } from 'rxjs'
import { type DeviceModelId, isDeviceModelId } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceIllustration } from '#design/wallet/device-pictures/device-illustration.tsx'
import { isDashboardName } from '#device/commands/app-and-version.ts'
import { getAppAndVersion } from '#device/device-access/os-requests.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { UnlockDeviceView } from '#renderer/shell/device-action/screens/prompts/unlock-device-view.tsx'
import { getCurrentDevice } from '#renderer/shell/store/devices.slice.ts'
import { shownModelIdSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'

type Props = {
  /** With false: back to the connection. */
  onTryAgain(hasReset: boolean): void
}

const REST_MILLISECONDS = 3000

/** The device has gone, or its user has opened an app on it. */
export function ManagerDisconnected({ onTryAgain }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const device = useAppSelector(getCurrentDevice)
  const modelId = useShownModel()
  const [isInApp, setInApp] = useState(false)

  const probe = useEffectEvent(() => (device ? showsDashboard(device.deviceId) : of(true)))
  const report = useEffectEvent((isReady: boolean) => {
    if (isReady) onTryAgain(false)
    else setInApp(true)
  })
  useEffect(() => {
    const running = timer(REST_MILLISECONDS)
      .pipe(switchMap(() => probe()))
      .subscribe(isReady => report(isReady))
    return () => running.unsubscribe()
  }, [])

  if (!isInApp) {
    return (
      <div className="my-auto">
        <UnlockDeviceView modelId={modelId} device={device} />
      </div>
    )
  }
  return (
    <div className="my-auto flex flex-col items-center gap-24 text-center">
      <DeviceIllustration deviceId={modelId} />
      <div className="flex w-400 max-w-full flex-col gap-8">
        <h2 className="heading-4-semi-bold text-base">{t('manager.disconnected.title')}</h2>
        <p className="body-2 text-balance text-muted">{t('manager.disconnected.subtitle')}</p>
      </div>
      <div className="flex gap-12">
        <ActionButton appearance="gray" onClick={() => void navigate('/')}>
          {t('manager.disconnected.ctaPortfolio')}
        </ActionButton>
        <ActionButton onClick={() => onTryAgain(false)}>
          {t('manager.disconnected.ctaReopen')}
        </ActionButton>
      </div>
    </div>
  )
}

/** Also when it cannot be asked: the connection then says why. */
function showsDashboard(deviceId: string): Observable<boolean> {
  return withDevice(deviceId)(transport => from(getAppAndVersion(transport))).pipe(
    map(({ name }) => isDashboardName(name)),
    catchError(() => of(true)),
  )
}

function useShownModel(): DeviceModelId {
  const usualModelId = useAppSelector(shownModelIdSelector)
  const wanted = getEnv('OVERRIDE_MODELID')
  return isDeviceModelId(wanted) ? wanted : usualModelId
}
