import { secp256k1 } from '@noble/curves/secp256k1.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Instruction } from '#device/commands/os-instructions.ts'
import { readBytes, withLength } from '../bytes.ts'
import { APP_NOT_FOUND, type DeviceApp, StatusError } from '../device-app.ts'
import type { DeviceState } from '../device-state.ts'
import { secp256k1Key } from '../test-keys.ts'
import type { DeviceCore, SystemTable } from './device-core.ts'
import { appSize, requireSpace } from './storage.ts'

const access = (ins: number): Instruction => ({ cla: 0xe0, ins, p1: 0, p2: 0 })

/** Spoken only between the sandbox's manager service and its device: the wallet just carries it. */
export const managerInstructions = {
  /** Asks the user once after each start. Reply: how many apps are installed. */
  allow: access(0x50),
  /** Data: a challenge. Reply: its signature by the key that genuine devices hold. */
  proveGenuine: access(0x51),
  /** Data: the app's position. Reply: its name and version. */
  readApp: access(0x52),
  createApp: access(0x53),
  commitApp: access(0x54),
  deleteApp: access(0x55),
  /** One part of whatever is being installed. */
  load: access(0x56),
  /** Data: the language's id. */
  setLanguage: access(0x57),
  /** Data: the version's name, then the hash to show. */
  createFirmware: access(0x58),
  commitFirmware: access(0x59),
  repair: access(0x5a),
}

const ATTESTATION_PATH = [0x80000000 + 13]
const genuineKey = secp256k1Key(ATTESTATION_PATH).privateKey
const counterfeitKey = secp256k1Key([0x80000000 + 14]).privateKey

export const genuinePublicKey = secp256k1.getPublicKey(genuineKey)

export const managerTable: SystemTable = [
  [
    managerInstructions.allow,
    async ({ state, confirm }) => {
      if (!state.managerAllowed)
        await confirm('Allow manager', [], StatusCodes.USER_REFUSED_ON_DEVICE)
      state.managerAllowed = true
      return Uint8Array.of(state.installed.size)
    },
  ],
  [
    managerInstructions.proveGenuine,
    (core, { data }) => {
      requireAccess(core)
      return secp256k1.sign(data, core.state.genuine ? genuineKey : counterfeitKey)
    },
  ],
  [
    managerInstructions.readApp,
    (core, { data }) => {
      requireAccess(core)
      const stored = [...core.state.installed.values()][readBytes(data).number(1)]
      if (!stored) throw new StatusError(APP_NOT_FOUND)
      return concatBytes(withLength(stored.app.name), withLength(stored.app.version))
    },
  ],
  [
    managerInstructions.createApp,
    (core, { data }) => {
      requireAccess(core)
      const name = readBytes(data).text()
      const app = core.catalogue.find(candidate => candidate.name === name)
      if (!app) throw new StatusError(APP_NOT_FOUND)
      requireSpace(core.state, { app })
      core.state.incomingApp = app
      return undefined
    },
  ],
  [
    managerInstructions.load,
    ({ state }) => {
      if (!state.incomingApp && !state.incomingFirmware)
        throw new StatusError(StatusCodes.INCORRECT_DATA)
      return undefined
    },
  ],
  [
    managerInstructions.commitApp,
    ({ state }) => {
      if (!state.incomingApp) throw new StatusError(StatusCodes.INCORRECT_DATA)
      storeApp(state, state.incomingApp)
      state.incomingApp = null
      return undefined
    },
  ],
  [
    managerInstructions.deleteApp,
    (core, { data }) => {
      requireAccess(core)
      const wasThere = core.state.installed.delete(readBytes(data).text())
      if (!wasThere) throw new StatusError(APP_NOT_FOUND)
      return undefined
    },
  ],
  [
    managerInstructions.setLanguage,
    async (core, { data }) => {
      requireAccess(core)
      const id = readBytes(data).number(1)
      requireSpace(core.state, { languageId: id })
      await core.confirm('Change language', [], StatusCodes.USER_REFUSED_ON_DEVICE)
      core.state.languageId = id
      return undefined
    },
  ],
  [
    managerInstructions.createFirmware,
    async (core, { data }) => {
      const reader = readBytes(data)
      const name = new TextDecoder().decode(reader.take(reader.number(1)))
      if (core.state.mode === 'system') {
        requireAccess(core)
        await core.confirm(
          'Install firmware',
          [name, reader.text()],
          StatusCodes.USER_REFUSED_ON_DEVICE,
        )
      }
      core.state.incomingFirmware = name
      return undefined
    },
  ],
  [managerInstructions.commitFirmware, commitFirmware],
  [
    managerInstructions.repair,
    ({ state, restart }) => {
      if (state.mode !== 'bootloader')
        throw new StatusError(StatusCodes.CONDITIONS_OF_USE_NOT_SATISFIED)
      restart('system')
      return undefined
    },
  ],
]

export function storeApp(state: DeviceState, app: DeviceApp): void {
  const data = state.installed.get(app.name)?.data ?? new Uint8Array()
  state.installed.set(app.name, { app, bytes: appSize(app), data })
}

function requireAccess({ state }: DeviceCore): void {
  if (!state.managerAllowed) throw new StatusError(StatusCodes.SECURITY_STATUS_NOT_SATISFIED)
}

/** The installer comes first and leaves all as it was; the final firmware starts from nothing. */
function commitFirmware({ state, restart }: DeviceCore): undefined {
  if (state.incomingFirmware === null) throw new StatusError(StatusCodes.INCORRECT_DATA)
  if (state.mode === 'system') restart('installer')
  else {
    state.firmware = state.incomingFirmware
    state.installed.clear()
    state.picture = null
    state.languageId = 0
    restart('system')
  }
  state.incomingFirmware = null
}
