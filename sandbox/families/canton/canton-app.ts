import { PreparedTransaction, TopologyTransaction } from '@canton-network/core-ledger-proto'
import { hashPreparedTransaction } from '@canton-network/core-tx-visualizer'
import { ed25519 } from '@noble/curves/ed25519.js'
import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { answerCommands } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import { type DeviceApp, StatusError } from '../../device/device-app.ts'
import { ed25519Key } from '../../device/test-keys.ts'
import { hashTopology, toFingerprint } from './onboarding.ts'
import { readTransaction } from './read-transaction.ts'

export const publicKeyAt = (account: number): string =>
  bytesToHex(ed25519.getPublicKey(ed25519Key(splitDerivationPath(pathAt(account)))))
const pathAt = (account: number) => `44'/6767'/0'/0'/${account}'`

const PATH = 0
const TRANSACTION = 1
const NODE = 2
const METADATA = 3
const INPUT = 4
const TOPOLOGY = 5
const CHALLENGE = 6
const END = 7

type Part = { kind: number; data: Uint8Array }

export const cantonApp: DeviceApp = {
  name: 'Canton',
  version: '2.9.1',
  currencyId: 'canton_network',
  open({ confirm }) {
    let parts: Part[] = []
    let isOpen = false

    return answerCommands(0xe0, {
      async 2({ p1, data }) {
        const key = ed25519.getPublicKey(ed25519Key(readBytes(data).path()))
        const fingerprint = toFingerprint(bytesToHex(key))
        if (p1 === 1) await confirm('Verify address', [fingerprint])
        return concatBytes(withLength(key), withLength(fingerprint))
      },
      async 4({ p1: kind, p2: more, data }) {
        if (kind === END) {
          const request = parts
          parts = []
          return sign(request)
        }
        if (kind === PATH) parts = []
        const last = isOpen ? parts.pop() : undefined
        if (last && last.kind !== kind) throw new StatusError(StatusCodes.SW_BAD_STATE)
        parts.push({ kind, data: last ? concatBytes(last.data, data) : data })
        isOpen = more === 1
        return new Uint8Array()
      },
    })

    async function sign(request: Part[]): Promise<Uint8Array> {
      const list = (kind: number) =>
        request.filter(part => part.kind === kind).map(({ data }) => data)
      const [path] = list(PATH)
      if (!path) throw new StatusError(StatusCodes.SW_BAD_STATE)
      const key = ed25519Key(readBytes(path).path())
      const topology = list(TOPOLOGY)
      if (topology.length > 0) {
        if (list(CHALLENGE).length !== 1) throw new StatusError(StatusCodes.INCORRECT_DATA)
        const kinds = topology.map(
          bytes => TopologyTransaction.fromBinary(bytes).mapping?.mapping.oneofKind ?? '',
        )
        await confirm('Onboard account', kinds)
        return ed25519.sign(await hashTopology(topology), key)
      }
      const prepared = join(list(TRANSACTION)[0], list(NODE), list(METADATA)[0], list(INPUT))
      const { choice, transfer } = readTransaction(prepared)
      const lines = transfer ? [`${transfer.amount} CC`, transfer.receiver] : []
      await confirm('Sign transaction', [choice, ...lines])
      return ed25519.sign(hexToBytes(await hashPreparedTransaction(prepared, 'hex')), key)
    }
  },
}

/** The device has seen the parts one by one. */
function join(
  transaction: Uint8Array = new Uint8Array(),
  nodes: Uint8Array[],
  metadata: Uint8Array = new Uint8Array(),
  inputs: Uint8Array[],
): PreparedTransaction {
  const field = (number: number, data: Uint8Array) =>
    concatBytes(Uint8Array.of((number << 3) | 2, ...varint(data.length)), data)
  const all = concatBytes(
    field(1, concatBytes(transaction, ...nodes.toReversed().map(node => field(3, node)))),
    field(2, concatBytes(metadata, ...inputs.map(input => field(7, input)))),
  )
  return PreparedTransaction.fromBinary(all)
}

const varint = (number: number): number[] =>
  number < 128 ? [number] : [(number & 127) | 128, ...varint(number >>> 7)]
