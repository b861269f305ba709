import { useEffect, useEffectEvent, useState } from 'react'
import { concat, type Observable, of, switchMap, timer } from 'rxjs'
import { getDeviceModel } from '#core/device-models/device-model.ts'
import { isDisconnectError } from '#device/device-access/transport-errors.ts'
import {
  classifyEnsureAppReadyFailure,
  type DeviceExtractedContext,
  type EnsureAppReadyState,
} from '#device/intents/app-ready-state.ts'
import type { DeviceConnectionResult } from '#device/intents/connect-device.ts'
import {
  type DeviceInitializationInput,
  type DeviceInitializerConfig,
  ensureAppReady,
} from '#device/intents/ensure-app-ready.ts'
import { useExecutorAnalytics } from '../executor/executor-analytics.tsx'
import { EnsureAppReadyStateView } from './ensure-app-ready-state-view.tsx'

type Props = {
  connectionResult: DeviceConnectionResult
  deviceInitializationInput: DeviceInitializationInput
  config?: DeviceInitializerConfig | undefined
  onContextInitialized(context: DeviceExtractedContext): void
  onClose(): void
}

/** Gets the right app open on the connected device. */
export function DeviceContextInitializerComponent(props: Props) {
  const { modelId } = props.connectionResult.connectedDevice
  const { productName } = getDeviceModel(modelId)
  const device = { modelId, name: props.connectionResult.compatDeviceName, productName }
  return (
    <EnsureAppReadyStateView state={useReadyApp(props)} device={device} onCancel={props.onClose} />
  )
}

const loading: EnsureAppReadyState = { type: 'Loading' }

function useReadyApp(props: Props): EnsureAppReadyState {
  const [state, setState] = useState(loading)
  const { reportFailure } = useExecutorAnalytics()
  // Callers may build the same input anew each time.
  const start = useEffectEvent(() => {
    const { connectionResult, deviceInitializationInput: input, config } = props
    const { dmk, sessionId, connectedDevice } = connectionResult
    return keepTrying(ensureAppReady({ dmk, sessionId, input, config })).subscribe(next => {
      setState(next)
      reportFailure(classifyEnsureAppReadyFailure(next, { modelId: connectedDevice.modelId }))
      if (next.type === 'Success') props.onContextInitialized(next.context)
    })
  })
  useEffect(() => {
    const run = start()
    return () => run.unsubscribe()
  }, [])
  return state
}

/** A device that was unplugged may soon be back. If not, the executor says so. */
function keepTrying(states: Observable<EnsureAppReadyState>): Observable<EnsureAppReadyState> {
  return states.pipe(
    switchMap(state =>
      state.type === 'Error' && isDisconnectError(state.error)
        ? concat(of(loading), timer(1000).pipe(switchMap(() => keepTrying(states))))
        : of(state),
    ),
  )
}
