import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha512 } from '@noble/hashes/sha2.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { decode, deriveAddress, encodeForSigning, type Payment } from 'xrpl'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'

const GET_ADDRESS = 0x02
const SIGN = 0x04
const GET_CONFIGURATION = 0x06
const LATER_PART = 0x01
const MORE_FOLLOWS = 0x80

export const xrpApp: DeviceApp = { name: 'XRP', version: '2.4.0', currencyId: 'ripple', open }

function open(context: AppContext): AppRun {
  let received = new Uint8Array()

  return ({ ins, p1, data }: Apdu) => {
    if (ins === GET_CONFIGURATION) return Uint8Array.of(0, 2, 4, 0)
    if (ins === GET_ADDRESS) return getAddress(context, p1 === 1, data)
    if (ins !== SIGN) throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
    received = concatBytes(p1 & LATER_PART ? received : new Uint8Array(), data)
    return p1 & MORE_FOLLOWS ? undefined : sign(context, received)
  }
}

async function getAddress({ confirm }: AppContext, isShown: boolean, data: Uint8Array) {
  const publicKey = publicKeyAt(readBytes(data).path())
  const address = deriveAddress(bytesToHex(publicKey))
  if (isShown) await confirm('Verify address', [address])
  return concatBytes(withLength(publicKey), withLength(address))
}

async function sign({ confirm }: AppContext, received: Uint8Array) {
  const reader = readBytes(received)
  const path = reader.path()
  const payment = decode(bytesToHex(reader.rest())) as unknown as Payment
  const { Amount, Fee, Destination, DestinationTag } = payment
  const tag = DestinationTag === undefined ? [] : [`Tag ${DestinationTag}`]
  await confirm('Sign payment', [`${Amount} drops`, `Fee ${Fee}`, Destination, ...tag])
  // The ledger signs the first half of the hash.
  const hash = sha512(hexToBytes(encodeForSigning(payment))).slice(0, 32)
  const options = { prehash: false, format: 'der' } as const
  return secp256k1.sign(hash, secp256k1Key(path).privateKey, options)
}

export function publicKeyAt(path: number[]): Uint8Array {
  return secp256k1Key(path).node.publicKey ?? new Uint8Array()
}
