import type { DeviceStepEvent } from './device-job.ts'
import type { SelectedDevice, SelectionEvent } from './selected-device.ts'

/** What the device or its user has to do before an action goes on. */
type Prompts = {
  isLoading: boolean
  isLocked: boolean
  unresponsive: boolean
  requestQuitApp: boolean
  allowManagerRequested: boolean
  /** Name of the app that the device asks its user to open. */
  requestOpenApp: string | null
}

/** What every action on the selected device tells its screen. */
export type DeviceProgress = Prompts & {
  device: SelectedDevice | null
  error: Error | null
}

const noPrompt: Prompts = {
  isLoading: false,
  isLocked: false,
  unresponsive: false,
  requestQuitApp: false,
  allowManagerRequested: false,
  requestOpenApp: null,
}

export const initialProgress: DeviceProgress = {
  ...noPrompt,
  isLoading: true,
  device: null,
  error: null,
}

type Typed = { type: string }
type Changes<Event extends Typed, State> = {
  [Type in Event['type']]: (event: Extract<Event, { type: Type }>) => Partial<State>
}

const prompts: Changes<DeviceStepEvent, Prompts> = {
  unresponsiveDevice: () => ({ unresponsive: true }),
  lockedDevice: () => ({ isLocked: true }),
  appDetected: () => ({ requestQuitApp: true }),
  'ask-open-app': ({ appName }) => ({ requestOpenApp: appName }),
  'device-permission-requested': () => ({ allowManagerRequested: true }),
  'device-permission-granted': () => ({ isLoading: true }),
}

/**
 * The reducer of an action: its own events change what its table says. Every event takes back the
 * prompts before it; another device, and a failure, take back everything.
 */
export function reduceDeviceEvents<State extends DeviceProgress, Event extends Typed>(
  initial: State,
  changes: Changes<Exclude<Event, DeviceStepEvent>, State> &
    Partial<Changes<DeviceStepEvent, State>>,
) {
  const all: Record<string, ((event: never) => object) | undefined> = { ...prompts, ...changes }
  return (state: State, event: Event | SelectionEvent): State => {
    if (isSelectionEvent(event)) {
      return event.type === 'error'
        ? { ...initial, isLoading: false, device: state.device, error: event.error }
        : { ...initial, isLoading: event.device !== null, device: event.device }
    }
    return { ...state, ...noPrompt, ...all[event.type]?.(event as never) }
  }
}

function isSelectionEvent(event: Typed): event is SelectionEvent {
  return event.type === 'deviceChange' || event.type === 'error'
}
