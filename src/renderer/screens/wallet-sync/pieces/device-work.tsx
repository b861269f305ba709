import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { ErrorDisplay } from '#design/older/alerts/error-display.tsx'
import type { TrustchainDeviceCallbacks } from '#packages/wallet-sync/key-ring-sdk/auth/hw-device-provider.ts'
import { WaitingView } from '#renderer/shell/device-action/screens/prompts/waiting-view.tsx'
import type { Device } from '#renderer/shell/store/devices.slice.ts'
import { DeviceInteractionView } from './device-interaction-view.tsx'

type Job = (callbacks: TrustchainDeviceCallbacks) => Promise<void>

/** Does the job once. It goes on when the user leaves: the device may have signed already. */
export function useDeviceWork(job: Job) {
  const [error, setError] = useState<Error | null>(null)
  const [userDeviceInteraction, setInteraction] = useState(false)
  const hasBegun = useRef(false)

  const begin = useEffectEvent(async () => {
    if (hasBegun.current) return
    hasBegun.current = true
    try {
      await job({
        onStartRequestUserInteraction: () => setInteraction(true),
        onEndRequestUserInteraction: () => setInteraction(false),
      })
    } catch (thrown) {
      setError(toError(thrown))
    }
  })
  useEffect(() => void begin(), [])

  return { error, userDeviceInteraction }
}

type Props = ReturnType<typeof useDeviceWork> & { device: Device | null; onRetry(): void }

export function DeviceWork({ error, userDeviceInteraction, device, onRetry }: Props) {
  if (error) return <ErrorDisplay error={error} withExportLogs onRetry={onRetry} />
  return userDeviceInteraction && device ? (
    <DeviceInteractionView modelId={device.modelId} isDeviceBlocker />
  ) : (
    <WaitingView />
  )
}
