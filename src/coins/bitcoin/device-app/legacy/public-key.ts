import { bytesToHex } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportError } from '#core/errors/device-errors.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { ApduParser } from '#device/apdu/apdu-parser.ts'
import type { PublicKeyOptions, WalletPublicKey } from '../bitcoin-device-app.ts'
import { LegacyAddressFormat, LegacyInstruction } from '../device-codes.ts'
import { sendRequest } from './device-requests.ts'

const formatCodes: Partial<Record<string, number>> = LegacyAddressFormat

export async function requestPublicKey(
  transport: DeviceTransport,
  path: string,
  { verify = false, format = 'legacy' }: PublicKeyOptions = {},
): Promise<WalletPublicKey> {
  const p2 = formatCodes[format]
  if (p2 === undefined) throw new Error(`btc.getWalletPublicKey invalid format=${format}`)
  const request = { p1: verify ? 1 : 0, p2, data: serializeDerivationPath(path) }
  const data = await sendRequest(transport, LegacyInstruction.GET_PUBLIC_KEY, request)

  const reply = new ApduParser({ data })
  const publicKey = requireField('Public key', reply.extractFieldLVEncoded())
  const address = requireField('Address', reply.extractFieldLVEncoded())
  const chainCode = requireField('Chain code', reply.extractFieldByLength(32))
  return {
    publicKey: bytesToHex(publicKey),
    bitcoinAddress: reply.encodeToString(address),
    chainCode: bytesToHex(chainCode),
  }
}

function requireField(name: string, field: Uint8Array | undefined): Uint8Array {
  if (!field) throw new TransportError(`${name} is missing`)
  return field
}
