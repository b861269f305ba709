import type { DeviceInfo } from '#device/device-access/os-requests.ts'
import type { FirmwareUpdate } from '#device/manager/manager-protocol.ts'
import type { OnboardingState } from '#device/tasks/onboarding-state.ts'

export const userEvents = [
  'CONTINUE',
  'RETRY',
  'SKIP',
  'CLOSE',
  'QUIT',
  'USER_ACCEPT',
  'USER_DECLINE',
] as const
export type UserEvent = (typeof userEvents)[number]

export type MachineEvent =
  | { type: UserEvent | 'SESSION_READY' | 'GENUINE' | 'NO_UPDATE' | 'RELEASED' }
  | { type: 'FIRMWARE_UPDATE_FLOW_CLOSED' | 'TRANSPORT_LOST' | 'LOCKED' | 'UNLOCKED' }
  | { type: 'DEVICE_STATE_READ' | 'STEP_CHANGED' | 'READY'; state: OnboardingState }
  | { type: 'UPDATE_OFFERED'; deviceInfo: DeviceInfo; firmware: FirmwareUpdate | null }
  | { type: 'FAILED' | 'DEVICE_STATE_UNREADABLE'; error: Error }

export type StateName =
  | 'idle'
  | 'checks.reading'
  | 'checks.software'
  | 'checks.firmwareOffered'
  | 'checks.firmwareUpdateDelegated'
  | 'checks.releasing'
  | 'setup'
  | 'failed'
  | 'done'

/** Where each event leads. What a state does not name, it ignores. */
const transitions: Record<StateName, Partial<Record<MachineEvent['type'], StateName>>> = {
  idle: { SESSION_READY: 'checks.reading' },
  'checks.reading': {
    DEVICE_STATE_READ: 'checks.software',
    DEVICE_STATE_UNREADABLE: 'checks.software', // such as in the middle of an update
    LOCKED: 'checks.reading',
    UNLOCKED: 'checks.reading',
    READY: 'done',
    QUIT: 'done',
  },
  'checks.software': {
    GENUINE: 'checks.software',
    UPDATE_OFFERED: 'checks.firmwareOffered',
    NO_UPDATE: 'checks.releasing',
    FAILED: 'failed',
    SKIP: 'checks.releasing',
    QUIT: 'done',
  },
  'checks.firmwareOffered': {
    USER_ACCEPT: 'checks.firmwareUpdateDelegated',
    USER_DECLINE: 'checks.releasing',
    QUIT: 'done',
  },
  'checks.firmwareUpdateDelegated': {
    FIRMWARE_UPDATE_FLOW_CLOSED: 'checks.reading',
    CLOSE: 'checks.releasing',
  },
  'checks.releasing': { RELEASED: 'setup', FAILED: 'failed', QUIT: 'done' },
  setup: {
    STEP_CHANGED: 'setup',
    LOCKED: 'setup',
    UNLOCKED: 'setup',
    READY: 'done',
    TRANSPORT_LOST: 'failed',
    DEVICE_STATE_UNREADABLE: 'failed',
    QUIT: 'done',
  },
  failed: { RETRY: 'checks.reading', QUIT: 'done' },
  done: {},
}

export type LogLine =
  | { line: 'state'; key: string; state: StateName }
  | { line: 'event'; key: string; time: Date; event: MachineEvent }

export type Machine = {
  state: StateName
  context: {
    isGenuine?: boolean
    onboarding?: OnboardingState
    deviceInfo?: DeviceInfo
    firmware?: FirmwareUpdate | null
    error?: Error | undefined
  }
  log: LogLine[]
}

export const firstMachine: Machine = { state: 'idle', context: {}, log: [] }

/** Where the machine can go from here. */
export const listNextStates = (state: StateName): [event: string, next: StateName][] =>
  Object.entries(transitions[state])

export function reduceMachine(machine: Machine, event: MachineEvent | 'RESET'): Machine {
  if (event === 'RESET') return firstMachine
  const [, next] = listNextStates(machine.state).find(([type]) => type === event.type) ?? []
  if (!next) return machine
  const key = String(machine.log.length)
  const log: LogLine[] = [...machine.log, { line: 'event', key, time: new Date(), event }]
  if (next !== machine.state) log.push({ line: 'state', key: `${key} state`, state: next })
  return { state: next, context: { ...machine.context, ...readPayload(event) }, log }
}

function readPayload(event: MachineEvent): Machine['context'] {
  if (event.type === 'GENUINE') return { isGenuine: true }
  if (event.type === 'RETRY') return { error: undefined }
  if ('state' in event) return { onboarding: event.state }
  const { type: _type, ...payload } = event
  return payload
}
