import { TransportError } from '#core/errors/device-errors.ts'
import { toWalletError } from '../device-actions/wallet-error.ts'
import type { DeviceManagementKit } from '../kit/device-management-kit.ts'
import { LegacyTransport } from './legacy-transport.ts'

/** The older kind of transport over a session of the kit: the only one that jobs are given. */
export class DmkTransportAdapter extends LegacyTransport {
  readonly dmk: DeviceManagementKit
  readonly sessionId: string
  private readonly end = new AbortController()

  constructor(dmk: DeviceManagementKit, sessionId: string) {
    super()
    this.dmk = dmk
    this.sessionId = sessionId
  }

  /** Aborts when the job no longer has the device. */
  get signal(): AbortSignal {
    return this.end.signal
  }

  async exchange(apdu: Uint8Array): Promise<Uint8Array> {
    if (this.signal.aborted) throw new TransportError('The job no longer has the device')
    const reply = await this.dmk.sendApdu({ sessionId: this.sessionId, apdu })
    if ('error' in reply) throw toWalletError(reply.error)
    return Uint8Array.of(...reply.data.data, ...reply.data.statusCode)
  }

  /** Ends only this job's use of the device; the session belongs to whoever opened it. */
  async close(): Promise<void> {
    this.end.abort()
  }
}

/** Signers choose by it between a kit signer and their client of the older kind. */
export function isDmkTransport<Device extends object>(
  transport: Device,
): transport is Device & Pick<DmkTransportAdapter, 'dmk' | 'sessionId'> {
  const { dmk, sessionId } = transport as Partial<DmkTransportAdapter>
  return dmk !== undefined && sessionId !== undefined
}
