import { type ReactNode, useCallback } from 'react'
import type { AnalyticsProperties } from '#core/analytics/analytics-hub.ts'
import { track } from '#core/analytics/track.ts'
import { createSafeContext } from '#design/norva/foundations/safe-context.tsx'
import { type TransportId, usbHidTransportId } from '#device/transports/transport.ts'

type ExecutorAnalytics = {
  sourceFlow: string
  /** What the caller adds to every event. */
  analyticsProperties: AnalyticsProperties
  /** States that are no failure come as nothing. */
  reportFailure(failure: AnalyticsProperties | undefined): void
}

const [Provider, useAnalytics] = createSafeContext<ExecutorAnalytics>('ExecutorAnalytics')

type ProviderProps = {
  sourceFlow: string
  analyticsProperties?: AnalyticsProperties | undefined
  children: ReactNode
}

export function ExecutorAnalyticsProvider(props: ProviderProps) {
  const { sourceFlow, analyticsProperties = none, children } = props
  const reportFailure = useCallback<ExecutorAnalytics['reportFailure']>(
    failure => {
      if (!failure) return
      void track('device_failure', { flow: sourceFlow, ...analyticsProperties, ...failure })
    },
    [sourceFlow, analyticsProperties],
  )
  return <Provider value={{ sourceFlow, analyticsProperties, reportFailure }}>{children}</Provider>
}

const none: AnalyticsProperties = {}

export const useExecutorAnalytics = () =>
  useAnalytics({ consumerName: 'useExecutorAnalytics', contextRequired: true })

/** Makes buttons that tell which one was pressed, before they act. */
export function useReportedButtons(properties: AnalyticsProperties = none) {
  const { sourceFlow: flow, analyticsProperties } = useExecutorAnalytics()
  return (button: string, act: () => void) => () => {
    void track('button_clicked', { button, flow, ...analyticsProperties, ...properties })
    act()
  }
}

export const getTransportLabel = (isUsb: boolean) => (isUsb ? 'usb' : 'ble')

export const labelTransport = (id: TransportId | undefined) =>
  id && getTransportLabel(id === usbHidTransportId)
