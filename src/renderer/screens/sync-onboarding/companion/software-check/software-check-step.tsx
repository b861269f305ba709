import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { openFirmwareUpdate } from '#renderer/screens/firmware/open-firmware-update.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import type { SoftwareOffers } from './check-software.ts'
import type { SoftwareCheck } from './use-software-check.ts'

type Props = { check: SoftwareCheck; device: Device | null }

/** Says what the check does, and offers the firmware that it has found. */
export function SoftwareCheckStep({ check, device }: Props) {
  const { t } = useTranslation()
  const { phase, restart, goOn } = check
  if (phase.name !== 'update') {
    return (
      <p className="body-2 text-muted">{t('syncOnboarding.companion.steps.Check.description')}</p>
    )
  }
  const { isUpdateUnfinished } = phase.offers
  const root = `syncOnboarding.companion.${isUpdateUnfinished ? 'unfinishedUpdate' : 'update'}`
  return (
    <div className="flex flex-col gap-16">
      <div className="flex flex-col gap-4">
        <h4 className="body-2-semi-bold text-base">{t(`${root}.title`)}</h4>
        <p className="body-2 text-muted">{t(`${root}.description`)}</p>
      </div>
      <div className="flex gap-12">
        {!isUpdateUnfinished && (
          <ActionButton isFull appearance="gray" onClick={goOn}>
            {t('syncOnboarding.companion.update.later')}
          </ActionButton>
        )}
        <ActionButton
          isFull
          disabled={!device}
          onClick={() => device && openUpdate(device, phase.offers, restart)}
        >
          {t(`${root}.start`)}
        </ActionButton>
      </div>
    </div>
  )
}

/** Afterwards the device begins anew, and is checked with what it runs then. */
function openUpdate(device: Device, { deviceInfo, firmware }: SoftwareOffers, onEnd: () => void) {
  openFirmwareUpdate({
    device,
    deviceInfo,
    firmware,
    installed: [],
    withAppsToReinstall: false,
    onDrawerClose: () => {
      setDrawer()
      onEnd()
    },
  })
}
