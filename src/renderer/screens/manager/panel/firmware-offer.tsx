import { useEffect, useEffectEvent } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { openFirmwareUpdate } from '#renderer/screens/firmware/open-firmware-update.tsx'
import type { ManagerDashboardProps } from '../page/manager-dashboard.tsx'

type Props = Pick<
  ManagerDashboardProps,
  'device' | 'deviceInfo' | 'lastingId' | 'result' | 'unfinished' | 'onReset'
> & {
  /** Names of the apps. */
  installed: string[]
  /** The device is at work. */
  disabled: boolean
}

/** There is a newer system for the device, or one whose update has to go on. */
export function FirmwareOffer(props: Props) {
  const { device, deviceInfo, lastingId, result, unfinished, installed, disabled, onReset } = props
  const { t } = useTranslation()
  const { firmwareUpdate: firmware } = result
  const stepId = unfinished?.stepId === 'apps' ? undefined : unfinished?.stepId

  const open = () =>
    openFirmwareUpdate({
      device,
      deviceInfo,
      lastingId,
      firmware,
      installed,
      ...(stepId && { stepId }),
      onDrawerClose: onReset,
      shouldReloadManagerOnCloseIfUpdateRefused: true,
    })
  // Other pages send people here for the update alone.
  const isWanted = useSearchParams()[0].get('firmwareUpdate') === 'true' && firmware !== null
  useOpenAtOnce(stepId ? !unfinished?.isPaused : isWanted, open)

  if (stepId === 'restore') {
    return (
      <Banner
        title={t('manager.interruptedUpdate.title')}
        description={t('manager.interruptedUpdate.restore')}
        primaryAction={
          <ActionButton size="sm" disabled={disabled} onClick={open}>
            {t('manager.interruptedUpdate.continue')}
          </ActionButton>
        }
      />
    )
  }
  if (!firmware) return null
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

export function useOpenAtOnce(isWanted: boolean, open: () => void) {
  const start = useEffectEvent(open)
  useEffect(() => {
    if (isWanted) start()
  }, [isWanted])
}
