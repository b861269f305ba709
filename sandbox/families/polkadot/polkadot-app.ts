import { ed25519 } from '@noble/curves/ed25519.js'
import { blake2b } from '@noble/hashes/blake2.js'
import { bytesToHex, concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { fromBufferToBase58 } from '@polkadot-api/substrate-bindings'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import { type AppContext, type DeviceApp, StatusError } from '../../device/device-app.ts'
import { keyAt, networks, publicKeyAt } from './networks.ts'

const parts = { first: 0, next: 1, last: 2 }
const LEVELS = 5
const DIGEST_LENGTH = 32
const PLAIN_LENGTH = 256

type Reader = ReturnType<typeof readBytes>
const readPath = (reader: Reader) => Array.from({ length: LEVELS }, () => reader.number(4, true))

export const polkadotApp: DeviceApp = {
  name: 'Polkadot',
  version: '100.0.5',
  currencyId: 'polkadot',
  addressAt: path => fromBufferToBase58(0)(publicKeyAt(path)),
  open: context =>
    answerCommands(0xf9, {
      async 1({ p1, data }) {
        const reader = readBytes(data)
        const publicKey = publicKeyAt(readPath(reader))
        const address = fromBufferToBase58(reader.number(2, true))(publicKey)
        if (p1 === 1) await context.confirm('Verify address', [address])
        return concatBytes(publicKey, utf8ToBytes(address))
      },
      2: joinParts(
        (received, { p1 }) => (p1 === parts.last ? sign(context, received) : undefined),
        ({ p1 }) => p1 === parts.first,
      ),
    }),
}

async function sign({ confirm }: AppContext, received: Uint8Array) {
  const reader = readBytes(received)
  const key = keyAt(readPath(reader))
  const blob = reader.take(reader.number(2, true))
  const proof = reader.rest()
  await confirm('Sign transaction', review(blob, proof))
  const message = blob.length > PLAIN_LENGTH ? blake2b(blob, { dkLen: 32 }) : blob
  return concatBytes(Uint8Array.of(0), ed25519.sign(message, key))
}

/** The real one finds the digest by hashing the proof; this one knows all proofs. */
function review(blob: Uint8Array, proof: Uint8Array): string[] {
  const digest = bytesToHex(blob.subarray(-DIGEST_LENGTH))
  const network = networks.find(({ getTree }) => bytesToHex(getTree().digest()) === digest)
  const expected = network?.getTree().getProofForExtrinsicPayload(blob)
  if (!network || !expected || bytesToHex(expected) !== bytesToHex(proof)) {
    throw new StatusError(StatusCodes.INCORRECT_DATA, utf8ToBytes('Wrong metadata digest'))
  }
  const { builder, callType } = network
  const { type, value: call } = builder.buildDefinition(callType).dec(blob)
  const values = Object.entries(call.value ?? {}).map(([name, value]) => `${name}: ${write(value)}`)
  return [`${type} ${call.type}`, ...values]
}

const write = (value: unknown): string =>
  JSON.stringify(value, (_key, inner) => (typeof inner === 'bigint' ? String(inner) : inner))
