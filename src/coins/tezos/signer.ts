import { p256 } from '@noble/curves/nist.js'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { TransportInterfaceNotAvailable } from '#core/errors/device-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig, readSignature } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient, type KitSession } from '#device/device-actions/app-signer.ts'
import { isDmkTransport } from '#device/older-transport/kit-adapter.ts'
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
      data: serializeDerivationPath(path),
    }
    const signature = await app.ask([start, ...apdus], readSignature, 'SignTransaction')
    return normalizeSignature(signature, curve)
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
      const data = serializeDerivationPath(path)
      const read = (reply: ApduParser) => readKey(reply, p2)
      return app.ask([{ ins, p2, data }], read, verify ? 'VerifyAddress' : 'None')
    },
    signTransaction: (path: string, transaction: string, options?: Options) =>
      sign(path, hexToBytes(transaction), chooseCurve(options)),
    sign,
  }
}

const addressStarts = ['tz1', 'tz2', 'tz3']

function readKey(reply: ApduParser, curve: number) {
  const key = reply.extractFieldLVEncoded()
  const publicKey = normalizePublicKey(key && bytesToHex(key), addressStarts[curve] ?? '')
  const address = publicKey && toAddress(publicKey)
  if (!address) throw new InvalidDeviceResponseError('invalid public key')
  return { publicKey, address }
}

/** Some versions of the app give it in the form of certificates, others as the chain takes it. */
function normalizeSignature(signature: Uint8Array, curve: number): string {
  if (signature.length === 64) return bytesToHex(signature)
  try {
    // The first bit of the first byte may tell of the key.
    const bytes = Uint8Array.of(0x30, ...signature.slice(1))
    const { Signature } = curve === TezosCurve.SECP256R1 ? p256 : secp256k1
    return bytesToHex(Signature.fromBytes(bytes, 'der').toBytes('compact'))
  } catch {
    throw new InvalidDeviceResponseError('Tezos: device returned an invalid signature')
  }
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
