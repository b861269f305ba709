import { type DeviceModelId, getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ToggleRow } from '#renderer/dev/toggle-row.tsx'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { usedDeviceModelIdsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'

const models: DeviceModelId[] = ['pelloA', 'pelloB', 'pelloC', 'tavro', 'mirel', 'kyra']

export function Section() {
  const { t } = useTranslation()
  return (
    <DeveloperExpandableSection
      dataTestId="device-simulation-dev-tool"
      title={t('settings.developer.deviceSimulationDevTool.title')}
      Panel={DeviceSimulationDevTool}
    />
  )
}

/** Decides which offers of other devices the user gets. */
function DeviceSimulationDevTool({ expanded }: { expanded: boolean }) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const seen = useAppSelector(usedDeviceModelIdsSelector)
  const keep = (devicesModelList: DeviceModelId[]) => dispatch(updateSettings({ devicesModelList }))
  const change = (id: DeviceModelId, isOn: boolean) => {
    const others = seen.filter(other => other !== id)
    keep(isOn ? [...others, id] : others)
  }
  const names = models.filter(id => seen.includes(id)).map(id => getDeviceModel(id).productName)
  return (
    <div className="flex flex-col gap-12">
      {t('settings.developer.deviceSimulationDevTool.description')}
      <span data-testid="device-simulation-current-history">
        {t('settings.developer.deviceSimulationDevTool.currentHistory', {
          devices: names.join(', ') || t('settings.developer.deviceSimulationDevTool.none'),
        })}
      </span>
      {expanded && (
        <>
          <span className="text-warning">
            {t('settings.developer.deviceSimulationDevTool.resetWarning')}
          </span>
          {models.map(id => (
            <ToggleRow
              key={id}
              name={`device-simulation-${id}`}
              label={getDeviceModel(id).productName}
              selected={seen.includes(id)}
              onChange={isOn => change(id, isOn)}
            />
          ))}
          <ActionButton
            size="sm"
            appearance="accent"
            className="self-start"
            data-testid="device-simulation-reset"
            disabled={seen.length === 0}
            onClick={() => keep([])}
          >
            {t('common.reset')}
          </ActionButton>
        </>
      )}
    </div>
  )
}
