import { useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import { PlatformAppIcon } from '#design/wallet/currency/platform-app-icon.tsx'
import { getIconUrl } from '#device/manager/app-catalogue.ts'
import type { MockDeviceRecord } from '#device/transports/mock-server-client.ts'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import type { DeviceScreenApi } from './device-screen-api.ts'

type Props = {
  device: MockDeviceRecord
  /** Absent where the device opens none. */
  openApp: DeviceScreenApi['openApp'] | undefined
}

/** What is known of a device without a screen. */
export function DeviceInformation({ device, openApp }: Props) {
  return (
    <div className="flex flex-col gap-12">
      <RawValue title="Device" value={device} />
      {openApp && <AppField openApp={openApp} />}
    </div>
  )
}

function AppField({ openApp }: { openApp: DeviceScreenApi['openApp'] }) {
  const [name, setName] = useState('')
  const [failure, setFailure] = useState('')

  async function open() {
    try {
      await openApp(name)
      setFailure('')
    } catch (error) {
      setFailure(toError(error).message)
    }
  }

  return (
    <div className="flex items-start gap-8">
      <PlatformAppIcon
        size={48}
        name={name}
        icon={name ? getIconUrl(name.toLowerCase().replaceAll(' ', '_')) : undefined}
      />
      <TextInput
        label="App"
        value={name}
        helperText={failure}
        {...(failure && { status: 'error' })}
        onChange={event => setName(event.target.value)}
      />
      <ActionButton size="sm" appearance="gray" disabled={!name} onClick={() => void open()}>
        Open
      </ActionButton>
    </div>
  )
}
