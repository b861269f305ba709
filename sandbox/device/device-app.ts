import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import type { EmulatedModelId } from '#device/transports/emulator-protocol.ts'

/** The status of a command that names an app which is not installed. */
export const APP_NOT_FOUND = 0x6807

/** Ends an exchange with a status word other than success, some of which come with data. */
export class StatusError extends Error {
  readonly status: number
  readonly data?: Uint8Array

  constructor(status: number, data?: Uint8Array) {
    super(`status ${status.toString(16).padStart(4, '0')}`)
    this.status = status
    this.data = data
  }
}

export type DeviceUser = {
  /** Shows a question; a refusal ends the exchange with `refusal`. */
  confirm(title: string, lines?: string[], refusal?: number): Promise<void>
}

export type AppContext = DeviceUser & {
  model: EmulatedModelId
  /** Of the installed app, which may be an older one than the catalogue's. */
  version: string
  /** What may be signed by those whose certificates the device has got. */
  certificates: ReadonlySet<number>
  /** Another app on the device, whose code this one may use. */
  findInstalled(name: string): DeviceApp | undefined
  /** Whether the user lets the app sign what it cannot show. */
  allowsBlindSigning(): boolean
}

/** Answers the APDUs of one run of an app, with the data of the reply. */
export type AppRun = (apdu: Apdu) => Uint8Array | undefined | Promise<Uint8Array | undefined>

export type DeviceApp = {
  name: string
  version: string
  currencyId?: string
  /** Apps that must be installed with it. */
  dependencies?: string[]
  isDeveloperTool?: boolean
  /** For the Exchange app, which asks whether an address is the device's own. */
  addressAt?(path: number[]): string | Promise<string>
  /** Starts with fresh state; keys come from `test-keys.ts`. */
  open(context: AppContext): AppRun
}

/** An app that only opens and closes, for everything in the catalogue that no family brings. */
export const refuseEverything: DeviceApp['open'] = () => () => {
  throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
}
