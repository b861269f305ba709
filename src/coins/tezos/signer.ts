import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig, readSignature } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { isDmkTransport } from '#device/device-access/kit-adapter.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { findCurve, normalizePublicKey, toAddress } from './address.ts'
import { TezosMessageIsOperation } from './errors.ts'

const commands = { getVersion: 0, getAddress: 2, showAddress: 3, sign: 4 }
const parts = { first: 0, next: 1, last: 0x81 }
const CHUNK = 230
/** It signs blocks, and no payments. */
const BAKING_APP = 1

/** Of the same path, each curve makes another account. */
export const TezosCurve = { ED25519: 0, SECP256K1: 1, SECP256R1: 2 }

type Options = { derivationMode?: string }

const chooseCurve = ({ derivationMode }: Options = {}): number =>
  derivationMode === 'tezosSecp256k1' ? TezosCurve.SECP256K1 : TezosCurve.ED25519

function createTezosSigner(session: KitSession) {
  const app = createAppClient(session, { cla: 0x80 })

  async function sign(path: string, data: Uint8Array, curve: number): Promise<string> {
    const apdus = splitInChunks(data, CHUNK).map(({ chunkedData: data, more }) => ({
      ins: commands.sign,
      p1: more ? parts.next : parts.last,
      p2: curve,
      data,
    }))
    const start = {
      ins: commands.sign,
      p1: parts.first,
      p2: curve,
      data: writePath(path),
    }
    return normalizeSignature(await app.ask([start, ...apdus], readSignature, 'SignTransaction'))
  }

  return {
    getVersion: () =>
      app.ask([{ ins: commands.getVersion }], reply => {
        const { flags, version } = readAppConfig(reply)
        return { version, bakingApp: flags === BAKING_APP }
      }),
    getAddress(path: string, options: Options & { verify?: boolean } = {}) {
      const { verify = false } = options
      const p2 = chooseCurve(options)
      const ins = verify ? commands.showAddress : commands.getAddress
      const data = writePath(path)
      const read = (reply: ApduParser) => readKey(reply, p2)
      return app.ask([{ ins, p2, data }], read, verify ? 'VerifyAddress' : 'None')
    },
    signTransaction: (path: string, transaction: string, options?: Options) =>
      sign(path, hexToBytes(transaction), chooseCurve(options)),
    sign,
  }
}

/** Some callers begin a path with the seed itself. */
const writePath = (path: string): Uint8Array => serializeDerivationPath(path.replace(/^m\//, ''))

const addressStarts = ['tz1', 'tz2', 'tz3']

function readKey(reply: ApduParser, curve: number) {
  const key = reply.extractFieldLVEncoded()
  const publicKey = normalizePublicKey(key && bytesToHex(key), addressStarts[curve] ?? '')
  const address = publicKey && toAddress(publicKey)
  if (!address) throw new InvalidDeviceResponseError('invalid public key')
  return { publicKey, address }
}

const SEQUENCE = 0x30
const INTEGER = 2

/**
 * Some versions of the app give it in the form of certificates, others as the chain takes it. Apps write
 * that form less strictly than libraries read it.
 */
function normalizeSignature(signature: Uint8Array): string {
  if (signature.length === 64) return bytesToHex(signature)
  const [sequence = 0, , firstType, firstLength = 0] = signature
  const first = signature.slice(4, 4 + firstLength)
  const [secondType, secondLength, ...second] = signature.slice(4 + firstLength)
  const isWhole =
    // The last bit may tell of the key.
    (sequence & 0xfe) === SEQUENCE &&
    firstType === INTEGER &&
    secondType === INTEGER &&
    secondLength === second.length
  const [r, s] = [first, Uint8Array.from(second)].map(readNumber)
  if (isWhole && r && s) return r + s
  throw new InvalidDeviceResponseError('Tezos: device returned an invalid signature')
}

/** In 32 bytes. A zero may stand before them, or zeros be left out. */
function readNumber(bytes: Uint8Array): string | undefined {
  const digits = bytesToHex(bytes.length === 33 && bytes[0] === 0 ? bytes.slice(1) : bytes)
  return digits && digits.length <= 64 ? digits.padStart(64, '0') : undefined
}

/**
 * What the signatures of operations and of bakers' messages begin with. The device signs them by the
 * same command as any message: whoever asks for such a "message" could take the money.
 */
const reserved = new Set([0x01, 0x02, 0x03, 0x11, 0x12, 0x13])

export const tezosSigner = {
  ...createSignerModule(createTezosSigner),
  messageSigner: {
    async signMessage(
      transport: DeviceTransport,
      { freshAddress, freshAddressPath }: Account,
      { message }: { message: unknown },
    ) {
      if (typeof message !== 'string' || !/^([0-9a-f]{2})+$/i.test(message)) {
        throw new Error('Tezos signMessage: `message` must be a non-empty hex-encoded payload')
      }
      const curve = findCurve(freshAddress)
      if (curve < 0) {
        throw new Error('Tezos signMessage: account must be a tz1/tz2/tz3 implicit address')
      }
      const bytes = hexToBytes(message)
      if (reserved.has(bytes[0] ?? 0)) throw new TezosMessageIsOperation()
      if (!isDmkTransport(transport)) throw new TransportInterfaceNotAvailable()
      return { signature: await createTezosSigner(transport).sign(freshAddressPath, bytes, curve) }
    },
  },
}
