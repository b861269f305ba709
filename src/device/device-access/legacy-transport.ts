import { TransportError, TransportRaceCondition } from '#core/errors/device-errors.ts'
import { errorForStatus, StatusCodes } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { encodeApdu } from '../apdu/apdu.ts'
import { APDU_MAX_PAYLOAD } from '../apdu/apdu-builder.ts'

/** The status word at the end of a reply. */
export function readStatus(reply: Uint8Array): number {
  if (reply.length < 2) throw new TransportError('The reply has no status word')
  return ((reply.at(-2) as number) << 8) | (reply.at(-1) as number)
}

type AppClient = Record<string, unknown>

/** The way to the device that app clients of the older kind speak: bytes in, bytes out. */
export abstract class LegacyTransport implements DeviceTransport {
  private guardedCall: string | undefined

  /** The reply ends with its two status bytes. */
  abstract exchange(apdu: Uint8Array): Promise<Uint8Array>
  abstract close(): Promise<void>

  /** For transports that scramble what they send with a key of the running app. */
  setScrambleKey(_key: string): void {}

  async send(
    cla: number,
    ins: number,
    p1: number,
    p2: number,
    data: Uint8Array = new Uint8Array(),
    acceptedStatuses: readonly number[] = [StatusCodes.OK],
  ): Promise<Uint8Array> {
    if (data.length > APDU_MAX_PAYLOAD) {
      throw new TransportError(`${data.length} bytes do not fit into one APDU`)
    }
    const reply = await this.exchange(encodeApdu({ cla, ins, p1, p2, data }))
    const status = readStatus(reply)
    if (!acceptedStatuses.includes(status)) throw errorForStatus(status)
    return reply
  }

  /**
   * Puts the named methods under this transport's guard: while one runs, a call of another is
   * refused, because an app cannot serve two requests that take several APDUs each.
   */
  decorateAppAPIMethods(client: object, methods: string[], scrambleKey: string): void {
    const target = client as AppClient
    for (const name of methods) {
      const method = target[name] as (...args: unknown[]) => Promise<unknown>
      target[name] = async (...args: unknown[]) => {
        if (this.guardedCall) {
          throw new TransportRaceCondition(`The device is busy with ${this.guardedCall}`)
        }
        this.guardedCall = name
        try {
          this.setScrambleKey(scrambleKey)
          return await method.apply(client, args)
        } finally {
          this.guardedCall = undefined
        }
      }
    }
  }
}
