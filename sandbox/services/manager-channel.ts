import { secp256k1 } from '@noble/curves/secp256k1.js'
import {
  bytesToHex,
  concatBytes,
  hexToBytes,
  randomBytes,
  utf8ToBytes,
} from '@noble/hashes/utils.js'
import type { WebSocket } from 'ws'
import { DEVICE_LANGUAGE_IDS } from '#core/device-models/device-languages.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Instruction } from '#device/commands/os-instructions.ts'
import {
  type CatalogueApp,
  type ChannelTaskInput,
  type ChannelTaskName,
  type ChannelTaskResult,
  channelTasks,
  type InstalledApp,
  type ManagerError,
  type ServiceMessage,
  type WalletMessage,
  walletMessage,
} from '#device/manager/manager-protocol.ts'
import { readBytes, withLength } from '../device/bytes.ts'
import { genuinePublicKey, managerInstructions } from '../device/system/manager-access.ts'
import { hashOf } from './hash.ts'

type Command = { instruction: Instruction; data?: Uint8Array }
type ExchangeOptions = { asksUser?: boolean; progress?: number }
type Channel = {
  catalogue: CatalogueApp[]
  /** The replies' data; a refusal of the device ends the task. */
  exchange(commands: Command[], options?: ExchangeOptions): Promise<Uint8Array[]>
}
type Tasks = {
  [Name in ChannelTaskName]: (
    channel: Channel,
    input: ChannelTaskInput<Name>,
  ) => Promise<ChannelTaskResult<Name>>
}

class TaskFailure extends Error {
  readonly error: ManagerError

  constructor(
    code: ManagerError['code'],
    message: string,
    details: Pick<ManagerError, 'status' | 'dependencies'> = {},
  ) {
    super(message)
    this.error = { code, message, ...details }
  }
}

/** Runs the one task that the wallet opened the channel for, then closes it. */
export function openManagerChannel(socket: WebSocket, catalogue: CatalogueApp[]): void {
  const send = (message: ServiceMessage) => socket.send(JSON.stringify(message))
  const answers = new Map<number, (responses: string[]) => void>()
  let lastId = 0

  const exchange: Channel['exchange'] = async (
    commands,
    { asksUser = false, progress = 0 } = {},
  ) => {
    const id = ++lastId
    const responses = await new Promise<string[]>(resolve => {
      answers.set(id, resolve)
      send({ type: 'exchange', id, apdus: commands.map(toHex), asksUser, progress })
    })
    return responses.map(dataOf)
  }

  async function run({ task, input }: Extract<WalletMessage, { type: 'start' }>): Promise<void> {
    try {
      const work = tasks[task] as (channel: Channel, input: unknown) => Promise<unknown>
      const result = await work({ catalogue, exchange }, channelTasks[task].input.parse(input))
      send({ type: 'result', result })
    } catch (error) {
      const failure =
        error instanceof TaskFailure ? error : new TaskFailure('invalid-request', String(error))
      send({ type: 'error', error: failure.error })
    }
    socket.close()
  }

  socket.on('message', text => {
    const message = walletMessage.safeParse(parseJson(String(text)))
    if (!message.success) socket.close(1008, 'not a message of this protocol')
    else if (message.data.type === 'start') void run(message.data)
    else answers.get(message.data.id)?.(message.data.responses)
  })
}

const tasks: Tasks = {
  'genuine-check': async channel => {
    await allow(channel)
    const challenge = randomBytes(32)
    const [signature = new Uint8Array()] = await channel.exchange(
      [{ instruction: managerInstructions.proveGenuine, data: challenge }],
      { progress: 0.5 },
    )
    if (!secp256k1.verify(signature, challenge, genuinePublicKey))
      throw new TaskFailure('not-genuine', 'The device does not hold a genuine key')
    return {}
  },

  'list-apps': async channel => ({
    apps: await listApps(channel),
    deviceId: hashOf('the device of the sandbox'),
  }),

  'install-app': async (channel, { app: name }) => {
    const app = findApp(channel, name)
    const installed = (await listApps(channel)).map(entry => entry.name)
    const missing = app.dependencies.filter(dependency => !installed.includes(dependency))
    if (missing.length > 0)
      throw new TaskFailure('missing-dependency', `${name} needs ${missing.join(', ')}`, {
        dependencies: missing,
      })
    await channel.exchange([
      { instruction: managerInstructions.createApp, data: utf8ToBytes(name) },
    ])
    await load(channel)
    await channel.exchange([{ instruction: managerInstructions.commitApp }], { progress: 1 })
    return {}
  },

  'uninstall-app': async (channel, { app }) => {
    await allow(channel)
    await channel.exchange([{ instruction: managerInstructions.deleteApp, data: utf8ToBytes(app) }])
    return {}
  },

  'install-language': async (channel, { language }) => {
    const id = (DEVICE_LANGUAGE_IDS as Record<string, number>)[language]
    if (id === undefined) throw new TaskFailure('invalid-request', `no language "${language}"`)
    await allow(channel)
    await channel.exchange(
      [{ instruction: managerInstructions.setLanguage, data: Uint8Array.of(id) }],
      { asksUser: true, progress: 0.5 },
    )
    return {}
  },

  'install-osu': async (channel, { firmware }) => {
    await allow(channel)
    await installFirmware(channel, firmware, true)
    return {}
  },

  'install-firmware': async (channel, { firmware }) => {
    await installFirmware(channel, firmware, false)
    return {}
  },

  repair: async channel => {
    await channel.exchange([{ instruction: managerInstructions.repair }], { progress: 0.5 })
    return {}
  },
}

async function allow(channel: Channel): Promise<number> {
  const [count] = await channel.exchange([{ instruction: managerInstructions.allow }], {
    asksUser: true,
  })
  return count?.[0] ?? 0
}

async function listApps(channel: Channel): Promise<InstalledApp[]> {
  const count = await allow(channel)
  if (count === 0) return []
  const positions = Array.from({ length: count }, (_, position) => Uint8Array.of(position))
  const replies = await channel.exchange(
    positions.map(data => ({ instruction: managerInstructions.readApp, data })),
  )
  return replies.map(reply => {
    const reader = readBytes(reply)
    const text = () => new TextDecoder().decode(reader.take(reader.number(1)))
    const name = text()
    const { hash, bytes } = findApp(channel, name)
    return { name, version: text(), hash, bytes }
  })
}

const LOAD_STEPS = 16

/** Code means nothing to the sandbox's device: a few parts of any bytes are enough to watch. */
async function load(channel: Channel): Promise<void> {
  const part = { instruction: managerInstructions.load, data: new Uint8Array(255) }
  for (let step = 0; step < LOAD_STEPS; step++)
    await channel.exchange([part, part, part], { progress: step / LOAD_STEPS })
}

async function installFirmware(channel: Channel, firmware: string, asksUser: boolean) {
  const name = firmware.replace('-osu', '')
  const data = concatBytes(withLength(name), utf8ToBytes(hashOf(name)))
  await channel.exchange([{ instruction: managerInstructions.createFirmware, data }], { asksUser })
  await load(channel)
  await channel.exchange([{ instruction: managerInstructions.commitFirmware }], { progress: 1 })
}

function findApp({ catalogue }: Channel, name: string): CatalogueApp {
  const app = catalogue.find(entry => entry.name === name)
  if (!app) throw new TaskFailure('unknown-app', `no app "${name}"`)
  return app
}

function toHex({ instruction: { cla, ins, p1, p2 }, data = new Uint8Array() }: Command): string {
  return bytesToHex(Uint8Array.of(cla, ins, p1, p2, data.length, ...data))
}

function dataOf(response: string): Uint8Array {
  const status = response.slice(-4)
  if (Number.parseInt(status, 16) === StatusCodes.OK) return hexToBytes(response.slice(0, -4))
  const isFull = Number.parseInt(status, 16) === StatusCodes.NOT_ENOUGH_SPACE
  throw isFull
    ? new TaskFailure('not-enough-space', 'The device is full', { status })
    : new TaskFailure('device-refused', `The device answered ${status}`, { status })
}

/** Nothing for what is no JSON: the schema then refuses it. */
function parseJson(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return undefined
  }
}
