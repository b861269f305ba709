import { useTranslation } from '#core/display/use-translation.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import {
  allowDebugAppsSelector,
  allowExperimentalAppsSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { SwitchRow } from '../../rows/switch-row.tsx'

/** Embedded apps that are still being made. */
export function EmbeddedAppRows() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  return (
    <>
      <SwitchRow
        title={t('settings.developer.debugApps.title')}
        desc={t('settings.developer.debugApps.desc')}
        isOn={useAppSelector(allowDebugAppsSelector)}
        onChange={allowDebugApps => dispatch(updateSettings({ allowDebugApps }))}
      />
      <SwitchRow
        title={t('settings.developer.experimentalApps.title')}
        desc={t('settings.developer.experimentalApps.desc')}
        isOn={useAppSelector(allowExperimentalAppsSelector)}
        onChange={allowExperimentalApps => dispatch(updateSettings({ allowExperimentalApps }))}
      />
    </>
  )
}
