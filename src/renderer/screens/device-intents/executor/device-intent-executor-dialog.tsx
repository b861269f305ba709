import { useTranslation } from '#core/display/use-translation.ts'
import { DialogStatusBackgroundProvider } from '#design/norva/status/dialog-status-background.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useDeviceBlocked } from '#design/older/motion/device-blocker.ts'
import { DeviceConnectionComponent } from '../connection/device-connection-component.tsx'
import { DeviceContextInitializerComponent } from '../connection/device-context-initializer.tsx'
import { ExecutorAnalyticsProvider } from './executor-analytics.tsx'
import { ExecutorHeader } from './executor-header.tsx'
import type { DeviceIntentExecutorRequest } from './executor-request.ts'
import {
  DeviceDisconnectedComponent,
  IntentErrorComponent,
  InvalidOperationComponent,
} from './failure-screens.tsx'
import {
  type DeviceIntentExecutorPhase,
  useDeviceIntentExecutor,
} from './use-device-intent-executor.ts'

/** Gets a device connected and ready, and runs an intent on it. */
export function DeviceIntentExecutorDialog({ enabled, ...request }: DeviceIntentExecutorRequest) {
  return enabled && <RunningExecutor {...request} />
}

function RunningExecutor(request: Omit<DeviceIntentExecutorRequest, 'enabled'>) {
  const { t } = useTranslation()
  const phase = useDeviceIntentExecutor(request)
  const isDeviceAtWork = useDeviceBlocked()
  // An intent without any state has nothing to leave on the screen.
  if (!phase || (phase.phase === 'idle' && !('jobState' in phase))) return null
  return (
    <Dialog open onOpenChange={phase.onClose}>
      <DialogContent
        aria-label={t('deviceIntentExecutor.label')}
        aria-describedby={undefined}
        // The header is away then, and Escape remains as the way out.
        onInteractOutside={event => isDeviceAtWork && event.preventDefault()}
      >
        <DialogStatusBackgroundProvider>
          <ExecutorAnalyticsProvider {...request}>
            <ExecutorHeader onClose={phase.onClose}>
              <DialogBody>
                <DeviceIntentExecutorContent key={phase.intent.uuid} {...phase} />
              </DialogBody>
            </ExecutorHeader>
          </ExecutorAnalyticsProvider>
        </DialogStatusBackgroundProvider>
      </DialogContent>
    </Dialog>
  )
}

/** The view of the phase that a run has reached. */
export function DeviceIntentExecutorContent(phase: DeviceIntentExecutorPhase) {
  const { request, onClose } = phase
  switch (phase.phase) {
    case 'deviceConnection':
      return (
        <DeviceConnectionComponent
          deviceConnectionParams={request.deviceConnectionParams}
          onConnected={phase.onConnected}
        />
      )
    case 'deviceInitialization':
      return (
        <DeviceContextInitializerComponent
          connectionResult={phase.connectionResult}
          deviceInitializationInput={request.deviceInitializationInput}
          config={request.initializerConfig}
          onContextInitialized={phase.onContextInitialized}
          onClose={onClose}
        />
      )
    case 'intentExecution':
    case 'idle': {
      const View = phase.intent.component
      return (
        <View
          jobState={phase.jobState as never}
          extraProps={request.intentComponentExtraProps as never}
          onClose={onClose}
        />
      )
    }
    case 'deviceDisconnected':
      return <DeviceDisconnectedComponent {...phase} />
    case 'intentError':
      return <IntentErrorComponent {...phase} />
    case 'invalidOperation':
      return <InvalidOperationComponent onClose={onClose} />
  }
}
