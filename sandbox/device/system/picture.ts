import { sha256 } from '@noble/hashes/sha2.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { dashboardInstructions, unverifiedInstructions } from '#device/commands/os-instructions.ts'
import { readBytes, uint32 } from '../bytes.ts'
import { StatusError } from '../device-app.ts'
import type { DeviceCore, SystemTable } from './device-core.ts'
import { requireSpace } from './storage.ts'

/** The lock-screen picture: announced, written in parts, then taken over. */
export const pictureTable: SystemTable = [
  [
    dashboardInstructions.createPicture,
    async ({ state, confirm }, { data }) => {
      const size = readBytes(data).number(4)
      requireSpace(state, { pictureBytes: size })
      await confirm('Load picture', [], StatusCodes.USER_REFUSED_ON_DEVICE)
      state.incomingPicture = new Uint8Array(size)
      return undefined
    },
  ],
  [
    dashboardInstructions.writePicture,
    ({ state }, { data }) => {
      const reader = readBytes(data)
      const offset = reader.number(4)
      const part = reader.rest()
      const picture = state.incomingPicture
      if (!picture || offset + part.length > picture.length)
        throw new StatusError(StatusCodes.INCORRECT_DATA)
      picture.set(part, offset)
      return undefined
    },
  ],
  [
    dashboardInstructions.commitPicture,
    async ({ state, confirm }) => {
      if (!state.incomingPicture) throw new StatusError(StatusCodes.INCORRECT_DATA)
      await confirm('Keep picture', [], StatusCodes.USER_REFUSED_ON_DEVICE)
      state.picture = state.incomingPicture
      state.incomingPicture = null
      return undefined
    },
  ],
  [
    dashboardInstructions.removePicture,
    async core => {
      storedPicture(core)
      await core.confirm('Remove picture', [], StatusCodes.USER_REFUSED_ON_DEVICE)
      core.state.picture = null
      return undefined
    },
  ],
  [dashboardInstructions.getPictureSize, ({ state }) => uint32(state.picture?.length ?? 0)],
  [dashboardInstructions.getPictureHash, core => sha256(storedPicture(core))],
  [
    unverifiedInstructions.readPicture,
    (core, { data }) => {
      const reader = readBytes(data)
      const offset = reader.number(4)
      return storedPicture(core).slice(offset, offset + reader.number(1))
    },
  ],
]

function storedPicture({ state }: DeviceCore): Uint8Array {
  if (!state.picture) throw new StatusError(StatusCodes.CUSTOM_IMAGE_EMPTY)
  return state.picture
}
