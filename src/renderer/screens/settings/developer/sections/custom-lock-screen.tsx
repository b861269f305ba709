import { getDeviceModel } from '#core/device-models/device-model.ts'
import { CUSTOM_LOCK_SCREEN_MODELS } from '#core/device-models/lock-screen-specs.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { CustomLockScreenDrawer } from '#renderer/screens/custom-lock-screen/custom-lock-screen-drawer.tsx'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'
import { PageRow } from '../entries/page-row.tsx'

export function Section() {
  const { t } = useTranslation()
  return (
    <>
      <PageRow
        title={t('settings.developer.customLockScreen')}
        desc={t('settings.developer.customLockScreenDesc')}
        button={t('settings.developer.customLockScreenCTA')}
        to="/settings/developer/custom-locksscreen-assets"
      />
      <SettingsSectionRow
        title={t('settings.developer.customLockScreenTester')}
        desc={t('settings.developer.customLockScreenTesterDesc')}
      >
        <div className="flex flex-wrap justify-end gap-8">
          {CUSTOM_LOCK_SCREEN_MODELS.map(deviceModelId => (
            <ActionButton
              key={deviceModelId}
              size="sm"
              appearance="accent"
              onClick={() =>
                setDrawer(
                  CustomLockScreenDrawer,
                  { deviceModelId, hasCustomLockScreen: false, setHasCustomLockScreen() {} },
                  { forceDisableFocusTrap: true },
                )
              }
            >
              {getDeviceModel(deviceModelId).productName}
            </ActionButton>
          ))}
        </div>
      </SettingsSectionRow>
    </>
  )
}
