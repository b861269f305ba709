import { secp256k1 } from '@noble/curves/secp256k1.js'
import { sha256 } from '@noble/hashes/sha2.js'
import { keccak_256 } from '@noble/hashes/sha3.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { addressOf, hasEthereumKeys } from './keys.ts'

const parts = { first: 0, next: 1, last: 2 }
const LEVELS = 5

/** One app for all chains. */
export const cosmosApp: DeviceApp = {
  name: 'Cosmos',
  version: '2.37.1',
  currencyId: 'cosmos',
  addressAt: path => addressOf('cosmos', path),
  open: runCosmosApp,
}

type Reader = ReturnType<typeof readBytes>

const readPath = (reader: Reader) => Array.from({ length: LEVELS }, () => reader.number(4, true))
const readPrefix = (reader: Reader) => new TextDecoder().decode(reader.take(reader.number(1)))

function runCosmosApp({ confirm, version }: AppContext): AppRun {
  async function signWhole(request: Uint8Array) {
    const reader = readBytes(request)
    const path = readPath(reader)
    const prefix = readPrefix(reader)
    const message = reader.rest()
    await confirm('Sign transaction', describe(new TextDecoder().decode(message)))
    const hash = hasEthereumKeys(prefix) ? keccak_256(message) : sha256(message)
    const options = { prehash: false, format: 'der' } as const
    return secp256k1.sign(hash, secp256k1Key(path).privateKey, options)
  }

  return answerCommands(0x55, {
    0: () => Uint8Array.of(0, ...version.split('.').map(Number), 0),
    2: joinParts(
      (received, { p1 }) => (p1 === parts.last ? signWhole(received) : undefined),
      ({ p1 }) => p1 === parts.first,
    ),
    async 4({ p1, data }) {
      const reader = readBytes(data)
      const prefix = readPrefix(reader)
      const path = readPath(reader)
      const address = addressOf(prefix, path)
      if (p1 === 1) await confirm('Verify address', [address])
      const { publicKey } = secp256k1Key(path).node
      return concatBytes(publicKey ?? new Uint8Array(), utf8ToBytes(address))
    },
  })
}

/** The real one refuses what is not sorted, too. */
function describe(text: string): string[] {
  const document = JSON.parse(text)
  const names = Object.keys(document)
  if (names.join() !== names.toSorted().join()) throw new StatusError(StatusCodes.INCORRECT_DATA)
  const { chain_id, msgs, memo, fee } = document
  const lines = msgs.flatMap(({ type, value }: { type: string; value: { msg?: object } }) => [
    type,
    ...Object.values(value.msg ?? value).map(part =>
      typeof part === 'string' ? part : JSON.stringify(part),
    ),
  ])
  return [chain_id, ...lines, ...(memo ? [memo] : []), `Fee ${JSON.stringify(fee)}`]
}
