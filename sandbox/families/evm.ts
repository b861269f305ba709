import { secp256k1 } from '@noble/curves/secp256k1.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { readBytes, withLength } from '../device/bytes.ts'
import { type AppContext, type AppRun, type DeviceApp, StatusError } from '../device/device-app.ts'
import { addressOf } from '../device/ethereum-address.ts'
import { secp256k1Key } from '../device/test-keys.ts'

const ETHEREUM_CLASS = 0xe0
const GET_ADDRESS = 0x02
const GET_CONFIGURATION = 0x06
const SIGN_MESSAGE = 0x08
const LATER_PART = 0x80

export const apps: DeviceApp[] = [
  { name: 'Ethereum', version: '1.19.0', currencyId: 'ethereum', open: runEthereum },
]

function runEthereum(context: AppContext): AppRun {
  let received = new Uint8Array()

  return apdu => {
    if (apdu.cla !== ETHEREUM_CLASS) throw new StatusError(StatusCodes.CLA_NOT_SUPPORTED)
    if (apdu.ins === GET_CONFIGURATION) return Uint8Array.of(0, 1, 19, 0)
    if (apdu.ins === GET_ADDRESS) return getAddress(context, apdu)
    if (apdu.ins !== SIGN_MESSAGE) throw new StatusError(StatusCodes.INS_NOT_SUPPORTED)
    received = concatBytes(apdu.p1 === LATER_PART ? received : new Uint8Array(), apdu.data)
    return signWhenComplete(context, received)
  }
}

async function getAddress({ confirm }: AppContext, { p1, p2, data }: Apdu): Promise<Uint8Array> {
  const { node } = secp256k1Key(readBytes(data).path())
  if (!node.publicKey || !node.chainCode) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const publicKey = secp256k1.Point.fromBytes(node.publicKey).toBytes(false)
  const address = addressOf(node.publicKey)
  if (p1 === 1) await confirm('Verify address', [`0x${address}`])
  return concatBytes(
    withLength(publicKey),
    withLength(address),
    p2 === 1 ? node.chainCode : new Uint8Array(),
  )
}

/** The path, the message's length in 4 bytes, the message: over as many commands as it needs. */
async function signWhenComplete({ confirm }: AppContext, received: Uint8Array) {
  const reader = readBytes(received)
  const path = reader.path()
  const length = reader.number(4)
  const message = reader.rest()
  if (message.length < length) return undefined
  await confirm('Sign message', [new TextDecoder().decode(message)])
  const prefix = utf8ToBytes(`\x19Ethereum Signed Message:\n${length}`)
  const signature = secp256k1.sign(
    keccak_256(concatBytes(prefix, message)),
    secp256k1Key(path).privateKey,
    { prehash: false, format: 'recovered' },
  )
  const [recovery = 0, ...rs] = signature
  return Uint8Array.of(27 + recovery, ...rs)
}
