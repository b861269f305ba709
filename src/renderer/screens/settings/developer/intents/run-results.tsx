import { toError } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { DeviceIntentExecutorDialog } from '#renderer/screens/device-intents/executor/device-intent-executor-dialog.tsx'
import type { IntentRun } from './use-intent-run.ts'

type Props = {
  run: IntentRun
  /** What is started, for the button. */
  name: string
  /** Stand above the results. */
  details?: Record<string, string>
  onStart(): void
}

/** How a run goes, its button, and its dialog. */
export function RunResults({ run, name, details = {}, onStart }: Props) {
  const { request, results, stop, isRunning } = run
  const rows = {
    ...details,
    Executor: results.executor ?? '-',
    'Job state': results.jobState === undefined ? '-' : JSON.stringify(results.jobState),
    'Job completed': results.isCompleted ? 'YES' : 'no',
    'Job error': results.error === undefined ? '-' : toError(results.error).message,
  }
  return (
    <>
      <dl className="grid grid-cols-[160px_1fr] gap-8 body-2">
        {Object.entries(rows).map(([label, value]) => (
          <div key={label} className="contents">
            <dt className="text-muted">{label}</dt>
            <dd className="wrap-anywhere">{value}</dd>
          </div>
        ))}
      </dl>
      <ActionButton
        size="lg"
        appearance={isRunning ? 'red' : 'base'}
        onClick={isRunning ? stop : onStart}
      >
        {isRunning ? 'Stop' : 'Start'} {name}
      </ActionButton>
      {request && <DeviceIntentExecutorDialog {...request} />}
    </>
  )
}
