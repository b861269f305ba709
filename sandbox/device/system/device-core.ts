import type { Apdu } from '#device/apdu/apdu.ts'
import type { Instruction } from '#device/commands/os-instructions.ts'
import type { DeviceApp, DeviceUser } from '../device-app.ts'
import type { DeviceState } from '../device-state.ts'

/** What the instructions of the device's own system work on. */
export type DeviceCore = DeviceUser & {
  state: DeviceState
  catalogue: DeviceApp[]
  /** Answers the present exchange first. */
  restart(mode: DeviceState['mode']): void
}

export type SystemAnswer = (
  core: DeviceCore,
  apdu: Apdu,
) => Uint8Array | undefined | Promise<Uint8Array | undefined>

export type SystemTable = (readonly [Instruction, SystemAnswer])[]
