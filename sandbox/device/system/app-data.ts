import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { unverifiedInstructions } from '#device/commands/os-instructions.ts'
import { readBytes, uint32 } from '../bytes.ts'
import { APP_NOT_FOUND, StatusError } from '../device-app.ts'
import type { StoredApp } from '../device-state.ts'
import type { DeviceCore, SystemTable } from './device-core.ts'

const PART = 255
const DATA_VERSION = 1

/** What apps remember, saved before they are removed and given back afterwards. */
export const appDataTable: SystemTable = [
  [
    unverifiedInstructions.getAppDataInfo,
    (core, { data: name }) => {
      const { data } = installedApp(core, readBytes(name).text())
      core.state.outgoingData = data
      return concatBytes(
        uint32(data.length),
        uint32(DATA_VERSION),
        Uint8Array.of(0, Number(data.length > 0)),
        sha256(data),
      )
    },
  ],
  [
    unverifiedInstructions.readAppData,
    ({ state }) => {
      const part = state.outgoingData.slice(0, PART)
      state.outgoingData = state.outgoingData.slice(PART)
      return part
    },
  ],
  [
    unverifiedInstructions.startAppDataRestore,
    async (core, { data }) => {
      const reader = readBytes(data)
      const size = reader.number(4)
      const stored = installedApp(core, reader.text())
      await core.confirm(
        `Restore data of ${stored.app.name}`,
        [],
        StatusCodes.USER_REFUSED_ON_DEVICE,
      )
      core.state.incomingData = { stored, size, data: new Uint8Array() }
      return undefined
    },
  ],
  [
    unverifiedInstructions.writeAppData,
    ({ state }, { data }) => {
      const incoming = state.incomingData
      if (!incoming || incoming.data.length + data.length > incoming.size)
        throw new StatusError(StatusCodes.INCORRECT_DATA)
      incoming.data = concatBytes(incoming.data, data)
      return undefined
    },
  ],
  [
    unverifiedInstructions.commitAppData,
    ({ state }) => {
      const incoming = state.incomingData
      if (incoming?.data.length !== incoming?.size || !incoming)
        throw new StatusError(StatusCodes.INCORRECT_DATA)
      incoming.stored.data = incoming.data
      state.incomingData = null
      return undefined
    },
  ],
]

function installedApp({ state }: DeviceCore, name: string): StoredApp {
  const stored = state.installed.get(name)
  if (!stored) throw new StatusError(APP_NOT_FOUND)
  return stored
}
