import type { Observable } from 'rxjs'
import type { DeviceExtractedContext } from './app-ready-state.ts'
import type { DeviceConnectionResult } from './connect-device.ts'

/** How a job ended; it tells so at most once. */
export type IntentResult<Result> =
  { type: 'success'; result: Result } | { type: 'failure'; error: unknown }

export type IntentJob<Input, JobState, Result = unknown> = (context: {
  deviceConnectionResult: DeviceConnectionResult
  deviceExtractedContext: DeviceExtractedContext
  input: Input
  onResult(result: IntentResult<Result>): void
}) => Observable<JobState>

/** A piece of work for a connected device with the right app open, and the view of its states. */
export type DeviceIntentDefinition<Input, JobState = unknown, View = unknown, Result = unknown> = {
  job: IntentJob<Input, JobState, Result>
  component: View
}

/** Any intent, as an executor takes it: what its job needs came with it. */
export type DeviceIntent<View = unknown> = DeviceIntentDefinition<never, unknown, View> & {
  uuid: string
  input: unknown
}

export function makeIntent<Definition extends object, Input, Options extends object = object>(
  definition: Definition,
  input: Input,
  options?: Options,
): Definition & { uuid: string; input: Input } & Options {
  const intent = { ...definition, uuid: crypto.randomUUID(), input, ...options }
  return intent as typeof intent & Options
}
