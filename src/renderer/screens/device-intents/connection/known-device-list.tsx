import { track } from '#core/analytics/track.ts'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import type { DiscoveredKnownDevice } from '#device/intents/connect-device-state.ts'
import { getDeviceModelPicture } from '#renderer/shell/device-action/device-looks.ts'
import { labelTransport, useExecutorAnalytics } from '../executor/executor-analytics.tsx'

/** The user chooses; a device that is not there will be waited for. */
export function KnownDeviceList({ devices }: { devices: DiscoveredKnownDevice[] }) {
  const { t } = useTranslation()
  const isAnyAvailable = devices.some(({ type }) => type === 'available')
  const title = isAnyAvailable ? 'title' : 'noAvailableDeviceTitle'
  return (
    <div className="flex flex-col gap-16">
      <h3 className="heading-4-semi-bold text-balance text-base">
        {t(`deviceIntentExecutor.connectDevice.states.discovering.${title}`)}
      </h3>
      <div className="-mx-8">
        {devices.map((device, index) => {
          const { transport, deviceModelId, id, name } = device.knownDevice
          const key = [transport, deviceModelId, id || name || index].join('-')
          return <KnownDeviceRow key={key} {...device} />
        })}
      </div>
    </div>
  )
}

function KnownDeviceRow({ type, knownDevice, onSelect }: DiscoveredKnownDevice) {
  const { t } = useTranslation()
  const { sourceFlow: flow, analyticsProperties } = useExecutorAnalytics()
  const { deviceModelId: modelId, transport, name } = knownDevice
  function select() {
    const device = { modelId, transport: labelTransport(transport) }
    void track('device_selected', { flow, ...analyticsProperties, ...device })
    onSelect()
  }
  return (
    <ListItem onClick={select}>
      <ListItemLeading>
        <Spot size={48} icon={getDeviceModelPicture(modelId)} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{name ?? getDeviceModel(modelId).productName}</ListItemTitle>
      </ListItemContent>
      <ListItemTrailing>
        {type === 'available' ? (
          <Tag
            label={t('deviceIntentExecutor.connectDevice.common.available')}
            appearance="accent-subtle"
          />
        ) : (
          <Tag
            label={t('deviceIntentExecutor.connectDevice.common.notConnected')}
            appearance="gray"
          />
        )}
      </ListItemTrailing>
    </ListItem>
  )
}
