import { useEffect, useMemo, useState } from 'react'
import type {
  MockDeviceRecord,
  MockDeviceServerClient,
} from '#device/transports/mock-server-client.ts'
import { openMockServer } from '#device/transports/mock-server-transport.ts'
import { createDeviceScreenApi } from './device-screen-api.ts'
import { DeviceScreenView, type ScreenLayout } from './device-screen-view.tsx'

/** Milliseconds. */
const LOOK_INTERVAL = 2000

type Found = { client: MockDeviceServerClient; device: MockDeviceRecord }

/** The first device of the mock device server, as soon as there is one. */
export function DeviceScreenPanel(layout: ScreenLayout) {
  const found = useFirstDevice()
  const client = found?.client
  const deviceId = found?.device.id
  const api = useMemo(
    () => client && deviceId && createDeviceScreenApi(client, deviceId),
    [client, deviceId],
  )
  if (!found || !api) return layout.floating ? null : <p>Waiting for a device…</p>
  const { device_type: deviceType, firmware_version: firmwareVersion } = found.device
  return (
    <DeviceScreenView
      {...layout}
      api={api}
      deviceType={deviceType}
      firmwareVersion={firmwareVersion}
    />
  )
}

/** Looks again all the time: a device may be exchanged for another model. */
function useFirstDevice(): Found | undefined {
  const [found, setFound] = useState<Found>()
  useEffect(() => {
    let timer: ReturnType<typeof setTimeout> | undefined
    let isStopped = false
    async function look() {
      try {
        const client = await openMockServer()
        const [device] = (await client?.listDevices()) ?? []
        if (client && device && !isStopped) setFound({ client, device })
      } catch {
        // the server may come later
      }
      if (!isStopped) timer = setTimeout(look, LOOK_INTERVAL)
    }
    void look()
    return () => {
      isStopped = true
      clearTimeout(timer)
    }
  }, [])
  return found
}
