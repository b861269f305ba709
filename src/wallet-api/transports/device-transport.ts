import { bytesToHex } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { readHex } from '#core/encoding/hex.ts'
import { LegacyTransport } from '#device/device-access/legacy-transport.ts'
import type { JsonRpcNode } from '../server/json-rpc-node.ts'

type WalletApiClient = Pick<JsonRpcNode, 'request'>
type Connection = { walletApi: WalletApiClient; transportId: string }

const reply = z.object({ responseHex: z.string().transform(toBytes) })
const closed = z.object({ transportId: z.string() })

/** Lets an embedded app use device clients of the older kind: each command goes through the wallet. */
export class WalletApiDeviceTransport extends LegacyTransport {
  private readonly connection: Connection

  static async isSupported(): Promise<boolean> {
    return true
  }
  /** The user chooses the device in the wallet: an app sees none. */
  static async list(): Promise<never[]> {
    return []
  }
  static listen(_observer: unknown): { unsubscribe(): void } {
    return { unsubscribe() {} }
  }
  static async open(connection: Connection): Promise<WalletApiDeviceTransport> {
    return new WalletApiDeviceTransport(connection)
  }

  constructor(connection: Connection) {
    super()
    this.connection = connection
  }

  async exchange(apdu: Uint8Array): Promise<Uint8Array> {
    const { walletApi, transportId } = this.connection
    const params = { transportId, apduHex: bytesToHex(apdu) }
    return reply.parse(await walletApi.request('device.exchange', params)).responseHex
  }

  async close(): Promise<void> {
    const { walletApi, transportId } = this.connection
    closed.parse(await walletApi.request('device.close', { transportId }))
  }
}

function toBytes(hex: string, { issues }: z.RefinementCtx): Uint8Array {
  const bytes = readHex(hex)
  if (bytes) return bytes
  issues.push({ code: 'custom', message: 'no bytes in hexadecimal', input: hex })
  return z.NEVER
}
