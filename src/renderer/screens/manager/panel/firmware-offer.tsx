import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { openFirmwareUpdate } from '../firmware-update.ts'
import type { ManagerDashboardProps } from '../page/manager-dashboard.tsx'

type Props = Pick<ManagerDashboardProps, 'device' | 'deviceInfo' | 'result' | 'onReset'> & {
  /** Names of the apps. */
  installed: string[]
  /** The device is at work. */
  disabled: boolean
  setPreventReset(isPrevented: boolean): void
}

/** There is a newer system for the device. */
export function FirmwareOffer(props: Props) {
  const { device, deviceInfo, result, installed, disabled, setPreventReset, onReset } = props
  const { t } = useTranslation()
  const { firmwareUpdate: firmware } = result

  function open() {
    // The device restarts on the way.
    setPreventReset(true)
    openFirmwareUpdate?.({
      device,
      deviceModelId: device.modelId,
      deviceInfo,
      firmware,
      installed,
      onDrawerClose: appsToBeReinstalled => {
        setPreventReset(false)
        onReset(appsToBeReinstalled ? installed : [])
      },
    })
  }
  useWantedUpdate(firmware !== null, open)

  if (!firmware || !openFirmwareUpdate) return null
  return (
    <Banner
      title={t('manager.firmware.available', { version: firmware.final.name })}
      description={t('manager.firmware.availableDescription')}
      primaryAction={
        <ActionButton size="sm" disabled={disabled} onClick={open}>
          {t('manager.firmware.update')}
        </ActionButton>
      }
    />
  )
}

/** Other pages send people here for the update alone. */
function useWantedUpdate(isAvailable: boolean, open: () => void) {
  const [address] = useSearchParams()
  const isWanted = isAvailable && address.get('firmwareUpdate') === 'true'
  const start = useEffectEvent(open)
  useEffect(() => {
    if (isWanted && openFirmwareUpdate) start()
  }, [isWanted])
}
