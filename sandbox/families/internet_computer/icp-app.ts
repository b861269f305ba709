import { Cbor, requestIdOf } from '@icp-sdk/core/agent'
import { IDL } from '@icp-sdk/core/candid'
import { Secp256k1PublicKey } from '@icp-sdk/core/identity/secp256k1'
import { Principal } from '@icp-sdk/core/principal'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes } from '../../device/bytes.ts'
import type { AppContext, DeviceApp } from '../../device/device-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { withLength } from './certificates.ts'
import { type CanisterName, canisterIds, getMethod } from './interfaces.ts'
import { accountOf } from './ledger.ts'

const parts = { first: 0, next: 1, last: 2 }
const LEVELS = 5

const publicKeyAt = (path: number[]) => secp256k1.getPublicKey(secp256k1Key(path).privateKey, false)

export const principalAt = (path: number[]): Principal =>
  Principal.selfAuthenticating(Secp256k1PublicKey.fromRaw(publicKeyAt(path)).toDer())

type Reader = ReturnType<typeof readBytes>
const readPath = (reader: Reader) => Array.from({ length: LEVELS }, () => reader.number(4, true))

export const icpApp: DeviceApp = {
  name: 'Internet Computer',
  version: '4.0.3',
  currencyId: 'internet_computer',
  addressAt: path => accountOf(principalAt(path)),
  open: context => {
    const collect = (sign: typeof signTransfer) => {
      let isStake = false
      return joinParts(
        (received, { p1, p2 }) => {
          isStake = p2 === 1
          return p1 === parts.last ? sign(context, readBytes(received), isStake) : undefined
        },
        ({ p1 }) => p1 === parts.first,
      )
    }
    return answerCommands(0x11, {
      async 1({ p1, data }) {
        const path = readPath(readBytes(data))
        const principal = principalAt(path)
        const account = accountOf(principal)
        const text = principal.toText()
        if (p1 === 1) await context.confirm('Verify address', [text, account])
        const bytes = new Uint8Array(29)
        bytes.set(principal.toUint8Array())
        return concatBytes(
          publicKeyAt(path),
          bytes,
          hexToBytes(account),
          utf8ToBytes(text.replaceAll('-', '')),
        )
      },
      2: collect(signTransfer),
      3: collect(signCall),
    })
  },
}

type Content = { canister_id: Uint8Array; method_name: string; arg: Uint8Array }

async function signTransfer({ confirm }: AppContext, reader: Reader, isStake: boolean) {
  const path = readPath(reader)
  const { content } = Cbor.decode<{ content: Content }>(reader.rest())
  await confirm('Sign transaction', [isStake ? 'Stake neuron' : 'Send ICP', ...describe(content)])
  const signature = sign(path, content)
  return concatBytes(new Uint8Array(43), signature, Uint8Array.of(0), toDer(signature))
}

/** The question for the answer comes first. */
async function signCall({ confirm }: AppContext, reader: Reader) {
  const path = readPath(reader)
  const [question, call] = [0, 1].map(
    () => Cbor.decode<{ content: Content }>(reader.take(reader.number(4, true))).content,
  ) as [Content, Content]
  await confirm('Sign transaction', [call.method_name, ...describe(call)])
  return concatBytes(
    ...[call, question].flatMap(content => [requestIdOf({ ...content }), sign(path, content)]),
  )
}

const sign = (path: number[], content: Content): Uint8Array =>
  secp256k1.sign(
    concatBytes(withLength('ic-request'), requestIdOf({ ...content })),
    secp256k1Key(path).privateKey,
  )

const toDer = (signature: Uint8Array) => secp256k1.Signature.fromBytes(signature).toBytes('der')

function describe({ canister_id, method_name, arg }: Content): string[] {
  const id = Principal.fromUint8Array(canister_id).toText()
  const name = Object.entries(canisterIds).find(([, known]) => known === id)?.[0]
  const [argument] = IDL.decode(getMethod(name as CanisterName, method_name).argTypes, arg)
  return Object.entries(argument as object)
    .filter(([, value]) => !(Array.isArray(value) && value.length === 0))
    .map(([field, value]) => `${field}: ${write(value)}`)
}

const write = (value: unknown): string =>
  value instanceof Uint8Array
    ? bytesToHex(value)
    : JSON.stringify(value, (_key, inner) => (typeof inner === 'bigint' ? String(inner) : inner))
