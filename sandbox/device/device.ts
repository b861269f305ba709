import { sha256 } from '@noble/hashes/sha2.js'
import { bytesToHex } from '@noble/hashes/utils.js'
import { isSyncOnboardingSupported } from '#core/device-models/device-model.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { DASHBOARD_NAME } from '#device/commands/app-and-version.ts'
import type {
  DeviceConfiguration,
  DeviceScreen,
  EmulatedDevice,
  EmulatorAction,
  SetUpChoice,
} from '#device/transports/emulator-protocol.ts'
import { type DeviceApp, StatusError } from './device-app.ts'
import { type DeviceState, eraseDevice, newDeviceState } from './device-state.ts'
import { describeScreen } from './screen.ts'
import type { DeviceCore } from './system/device-core.ts'
import { storeApp } from './system/manager-access.ts'
import { pressContinue } from './system/set-up-life.ts'
import { answerFromSystem } from './system/system.ts'

export type DeviceControls = Record<Exclude<EmulatorAction, 'continue'>, () => void> & {
  configure(settings: DeviceConfiguration): void
  continue(choice?: SetUpChoice): void
}

export type SandboxDevice = DeviceControls & {
  /** A whole APDU in, data and status word out. Rejects when the device is or gets unplugged. */
  exchange(request: Uint8Array): Promise<Uint8Array>
  describe(): EmulatedDevice
  screen(): DeviceScreen
  /** The lock-screen picture in its container. */
  picture(): Uint8Array | null
  /** Somebody sits in front of the device until they call what they get: it waits for them. */
  watch(): () => void
}

export class UnpluggedError extends Error {
  constructor() {
    super('The device is unplugged')
    this.name = 'UnpluggedError'
  }
}

type Question = DeviceScreen['question'] & { settle(approved: boolean): void; fail(): void }

const LAST_ANSWER_MILLISECONDS = 100
const START_MILLISECONDS = 300
const WATCHED_MILLISECONDS = 500

export function createDevice(catalogue: DeviceApp[]): SandboxDevice {
  const state = newDeviceState()
  let question: Question | null = null
  let queue: Promise<unknown> = Promise.resolve()
  let isPulledOut = false
  let watchers = 0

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
      const asked = { title, lines, settle: resolve, fail: () => reject(new UnpluggedError()) }
      question = asked
      actByItself(
        answer => asked.settle(answer === 'approve'),
        () => question === asked,
      )
    }).finally(() => {
      question = null
    })
    if (!approved) throw new StatusError(refusal)
  }

  /** Does what its user would do, unless somebody else is there to do it. */
  function actByItself(act: (answer: 'approve' | 'refuse') => void, isWanted: () => boolean): void {
    if (state.answers === 'buttons') return
    const { answer, after } = state.answers
    const retry = () => {
      if (!isWanted()) return
      if (watchers === 0) act(answer)
      else setTimeout(retry, WATCHED_MILLISECONDS).unref()
    }
    setTimeout(retry, after).unref()
  }

  function press(approved: boolean): void {
    if (!question) throw new Error('The device asks nothing')
    question.settle(approved)
  }

  /** Half of an app or a picture is lost with the connection. */
  function disconnect(): void {
    state.plugged = false
    state.running = null
    state.managerAllowed = false
    state.incomingApp = null
    state.incomingFirmware = null
    state.incomingPicture = null
    state.incomingData = null
    question?.fail()
  }

  function connect(): void {
    if (state.plugged || isPulledOut) return
    state.plugged = true
    state.connection += 1
  }

  function restart(mode: DeviceState['mode']): void {
    setTimeout(() => {
      disconnect()
      state.mode = mode
      setTimeout(() => {
        start()
        connect()
      }, START_MILLISECONDS)
    }, LAST_ANSWER_MILLISECONDS)
  }

  /** Asks for the PIN. A set-up that was not finished begins anew. */
  function start(): void {
    if (state.onboarded) state.locked = state.mode !== 'bootloader'
    else Object.assign(state, { onboardingStep: 0, word: 0 })
    actByItself(controls.unlock, () => state.locked)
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
    unplug: () => {
      isPulledOut = true
      disconnect()
    },
    plug: () => {
      // Those with a touchscreen go on with their set-up where they were.
      if (isPulledOut && !state.onboarded && !isSyncOnboardingSupported(state.model)) start()
      isPulledOut = false
      connect()
    },
    restart: () => restart(state.mode),
    reset: () => {
      disconnect()
      eraseDevice(state)
      connect()
    },
    continue: choice => pressContinue(state, choice),
    configure: ({ apps, ...settings }) => {
      const { model, firmware } = state
      Object.assign(state, settings)
      if (state.model !== model || state.firmware !== firmware) state.connection += 1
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
    screen: () => {
      const asked = question && { title: question.title, lines: question.lines }
      return {
        model: state.model,
        firmware: state.firmware,
        plugged: state.plugged,
        locked: state.locked,
        app: state.running?.app.name ?? DASHBOARD_NAME,
        question: asked,
        shown: describeScreen(state, asked),
        picture: state.picture && bytesToHex(sha256(state.picture)),
      }
    },
    picture: () => state.picture,
    watch: () => {
      watchers += 1
      return () => {
        watchers -= 1
      }
    },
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
