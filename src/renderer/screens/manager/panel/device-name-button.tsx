import { useState } from 'react'
import { track } from '#core/analytics/track.ts'
import { getDeviceModel, isDeviceNameChangeSupported } from '#core/device-models/device-model.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import { PenEdit } from '#design/norva/icons/icon-set.tsx'
import { Tooltip } from '#design/older/tooltip/tooltip.tsx'
import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import { setDrawer } from '#renderer/shell/drawer/drawer.ts'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { RenameDeviceDrawer } from './rename-device-drawer.tsx'

type Props = {
  /** The name that the user gave it. */
  deviceName?: string | undefined
  deviceInfo: DeviceInfo
  device: Device
  /** Apps are on their way. */
  disabled?: boolean
  onRefreshDeviceInfo(): void
}

export function DeviceNameButton(props: Props) {
  const { deviceInfo, device, disabled = false } = props
  const { t } = useTranslation()
  const { modelId } = device
  const hasName = isDeviceNameChangeSupported(modelId)
  const [name, setName] = useState(
    () => (hasName && props.deviceName) || getDeviceModel(modelId).productName,
  )

  function onSetName(name: string) {
    void track('Page Manager RenamedDevice', { modelId })
    setName(name)
    props.onRefreshDeviceInfo()
  }
  function rename() {
    const title = t('deviceRename.title')
    setDrawer(RenameDeviceDrawer, { device, deviceName: name, deviceInfo, onSetName }, { title })
    void track('Page Manager RenameDeviceEntered')
  }

  const title = <h2 className="truncate heading-4-semi-bold">{name || deviceInfo.version}</h2>
  if (!hasName) return title
  return (
    <button
      type="button"
      disabled={disabled}
      className={cn(
        'flex min-w-0 items-center gap-8 rounded-xs text-base outline-offset-2 outline-focus focus-visible:outline-2',
        !disabled && 'cursor-pointer hover:text-base-hover',
      )}
      onClick={rename}
    >
      {title}
      <Tooltip enabled={disabled} content={t('appsInstallingDisabledTooltip')}>
        <PenEdit size={16} className={cn('shrink-0', disabled && 'opacity-50')} />
      </Tooltip>
    </button>
  )
}
