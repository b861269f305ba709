import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import type {
  DeviceConfiguration,
  DeviceScreen,
  EmulatedDevice,
  EmulatorAction,
} from '#device/transports/emulator-protocol.ts'
import { type DeviceApp, StatusError } from './device-app.ts'
import type { DeviceCore } from './device-core.ts'
import { type DeviceState, newDeviceState } from './device-state.ts'
import { storeApp } from './manager-access.ts'
import { answerFromSystem } from './system.ts'

export type DeviceControls = Record<EmulatorAction, () => void> & {
  configure(settings: DeviceConfiguration): void
}

export type SandboxDevice = DeviceControls & {
  /** A whole APDU in, data and status word out. Rejects when the device is or gets unplugged. */
  exchange(request: Uint8Array): Promise<Uint8Array>
  describe(): EmulatedDevice
  screen(): DeviceScreen
}

export class UnpluggedError extends Error {
  constructor() {
    super('The device is unplugged')
    this.name = 'UnpluggedError'
  }
}

type Question = DeviceScreen['question'] & { settle(approved: boolean): void; fail(): void }

const LAST_ANSWER_MILLISECONDS = 30
const START_MILLISECONDS = 300

export function createDevice(catalogue: DeviceApp[]): SandboxDevice {
  const state = newDeviceState()
  let question: Question | null = null
  let queue: Promise<unknown> = Promise.resolve()

  const core: DeviceCore = { state, catalogue, confirm, restart }

  function exchange(request: Uint8Array): Promise<Uint8Array> {
    const { connection } = state
    const isConnected = () => state.plugged && state.connection === connection
    const reply = queue.then(async () => {
      if (!isConnected()) throw new UnpluggedError()
      const response = await answer(request)
      if (!isConnected()) throw new UnpluggedError()
      return response
    })
    queue = reply.catch(() => {})
    return reply
  }

  async function answer(request: Uint8Array): Promise<Uint8Array> {
    try {
      if (state.locked) throw new StatusError(StatusCodes.LOCKED_DEVICE)
      const apdu = parseApdu(request)
      const fromSystem = answerFromSystem(core, apdu)
      const data = fromSystem ? await fromSystem.data : await state.running?.answer(apdu)
      return withStatus(data, StatusCodes.OK)
    } catch (error) {
      if (error instanceof StatusError) return withStatus(error.data, error.status)
      throw error
    }
  }

  async function confirm(title: string, lines: string[] = [], refusal = REFUSED): Promise<void> {
    const approved = await new Promise<boolean>((resolve, reject) => {
      question = { title, lines, settle: resolve, fail: () => reject(new UnpluggedError()) }
      answerByItself(question)
    }).finally(() => {
      question = null
    })
    if (!approved) throw new StatusError(refusal)
  }

  function answerByItself(asked: Question): void {
    if (state.answers === 'buttons') return
    const { answer, after } = state.answers
    setTimeout(() => asked.settle(answer === 'approve'), after).unref()
  }

  function press(approved: boolean): void {
    if (!question) throw new Error('The device asks nothing')
    question.settle(approved)
  }

  function unplug(): void {
    state.plugged = false
    state.running = null
    state.managerAllowed = false
    question?.fail()
  }

  function plug(): void {
    if (state.plugged) return
    state.plugged = true
    state.connection += 1
  }

  function restart(mode: DeviceState['mode']): void {
    setTimeout(() => {
      unplug()
      state.mode = mode
      setTimeout(plug, START_MILLISECONDS)
    }, LAST_ANSWER_MILLISECONDS)
  }

  const controls: DeviceControls = {
    lock: () => {
      state.locked = true
    },
    unlock: () => {
      state.locked = false
    },
    approve: () => press(true),
    refuse: () => press(false),
    unplug,
    plug,
    restart: () => {
      state.locked = true
      restart(state.mode)
    },
    configure: ({ apps, ...settings }) => {
      Object.assign(state, settings)
      if (!apps) return
      state.installed.clear()
      for (const name of apps) storeApp(state, findApp(catalogue, name))
    },
  }

  return {
    ...controls,
    exchange,
    describe: () => ({
      model: state.model,
      plugged: state.plugged,
      connection: state.connection,
    }),
    screen: () => ({
      locked: state.locked,
      app: state.running?.app.name ?? DASHBOARD_NAME,
      question: question && { title: question.title, lines: question.lines },
    }),
  }
}

const REFUSED = StatusCodes.CONDITIONS_OF_USE_NOT_SATISFIED

function findApp(catalogue: DeviceApp[], text: string): DeviceApp {
  const [name, version] = text.split('@')
  const app = catalogue.find(candidate => candidate.name === name)
  if (!app) throw new Error(`The catalogue has no app "${name}"`)
  return version ? { ...app, version } : app
}

function parseApdu(request: Uint8Array): Apdu {
  const [cla, ins, p1, p2, length = 0] = request
  if (cla === undefined || ins === undefined || p1 === undefined || p2 === undefined)
    throw new StatusError(StatusCodes.INCORRECT_LENGTH)
  const data = request.slice(5)
  if (data.length !== length) throw new StatusError(StatusCodes.INCORRECT_LENGTH)
  return { cla, ins, p1, p2, data }
}

function withStatus(data: Uint8Array = new Uint8Array(), status: number): Uint8Array {
  return Uint8Array.of(...data, status >> 8, status & 0xff)
}
