import type { ReactNode } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { RawValue } from '#renderer/dev/raw-value.tsx'
import { ExecutorHeaderSlot } from '#renderer/screens/device-intents/executor/executor-header.tsx'
import type { IntentViewProps } from '#renderer/screens/device-intents/executor/executor-request.ts'
import type {
  CompatibilityState,
  EchoState,
  SignerState,
  TimerState,
  UninstallState,
} from './playground-jobs.ts'

type View<State, Extra = unknown> = (props: IntentViewProps<State, Extra>) => ReactNode

export const TimerView: View<TimerState> = ({ jobState, onClose }) => (
  <Frame title="Timer intent" onClose={onClose}>
    {jobState ? `tick ${jobState.count}/${jobState.total}` : 'starting...'}
  </Frame>
)

export const CompatibilityView: View<CompatibilityState> = ({ jobState, onClose }) => (
  <Frame title="Legacy Eth intent" onClose={onClose}>
    {jobState?.type === 'gotTransport' && 'Legacy transport created'}
    {jobState?.type === 'deriving' && 'Deriving address through the compatibility transport...'}
    {jobState?.type === 'completed' && (
      <Address title="Address derived successfully" address={jobState.address} />
    )}
    {jobState?.type === 'failed' && (
      <Failure title="Failed to derive address:" error={jobState.error} />
    )}
  </Frame>
)

export const SignerView: View<SignerState> = ({ jobState, onClose }) => (
  <Frame title="DMK signer address intent" onClose={onClose}>
    {jobState?.type === 'deriving' && (
      <>
        <p>Deriving ETH address (DMK Signer)...</p>
        <p>Status: {jobState.daStatus}</p>
        <Interaction value={jobState.userInteraction} />
      </>
    )}
    {jobState?.type === 'derived' && (
      <Address title="ETH address derived (DMK Signer)" address={jobState.address} />
    )}
    {jobState?.type === 'failed' && <Failure title="Failed (DMK Signer):" error={jobState.error} />}
  </Frame>
)

export const UninstallView: View<UninstallState, { appName: string }> = props => {
  const { jobState, onClose, extraProps } = props
  const { appName } = extraProps
  return (
    <Frame title={`Uninstall ${appName} intent`} onClose={onClose}>
      {jobState?.type === 'promptUninstall' && (
        <>
          <p>Uninstall {appName}?</p>
          <div className="flex gap-8">
            <ActionButton size="sm" onClick={jobState.confirm}>
              Start
            </ActionButton>
            <ActionButton size="sm" appearance="gray" onClick={jobState.skip}>
              Skip
            </ActionButton>
          </div>
        </>
      )}
      {jobState?.type === 'uninstalling' && (
        <>
          <p>Uninstalling {appName}...</p>
          <Interaction value={jobState.userInteraction} />
        </>
      )}
      {jobState?.type === 'uninstallSuccess' && `${appName} uninstalled successfully`}
      {jobState?.type === 'uninstallFailed' && (
        <Failure title={`Failed to uninstall ${appName}:`} error={jobState.error} />
      )}
    </Frame>
  )
}

export const EchoView: View<EchoState> = ({ jobState, onClose }) => (
  <Frame title="Initialization Echo" onClose={onClose}>
    {jobState ? (
      <RawValue
        title="Device context received by the intent job:"
        value={jobState.deviceExtractedContext}
      />
    ) : (
      'Waiting for initialization to complete...'
    )}
  </Frame>
)

type FrameProps = { title: string; onClose(): void; children: ReactNode }

const Frame = ({ title, onClose, children }: FrameProps) => (
  <div className="flex flex-col gap-12 pb-24 body-2 text-base">
    <ExecutorHeaderSlot>
      <DialogHeader title={title} onClose={onClose} />
    </ExecutorHeaderSlot>
    {children}
  </div>
)

const Address = ({ title, address }: { title: string; address: string }) => (
  <>
    <p className="text-success">{title}</p>
    <pre className="whitespace-pre-wrap wrap-anywhere">{address}</pre>
  </>
)

const Failure = ({ title, error }: { title: string; error: unknown }) => (
  <p className="text-error">
    {title} {toError(error).message}
  </p>
)

const Interaction = ({ value }: { value: string | undefined }) =>
  value && <p>User interaction: {value}</p>
