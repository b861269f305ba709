import { blake2b } from '@noble/hashes/blake2.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { base58, bech32 } from '@scure/base'
import { decode, encode } from 'cborg'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands, joinParts } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { cardanoKey } from './keys.ts'

// Unverified, like the wallet's side: nobody has seen what the real app takes.

const MAINNET = 1

const keyHash = (path: number[]) => blake2b(cardanoKey(path).publicKey, { dkLen: 28 })

export function addressBytesAt(path: number[], network = MAINNET): Uint8Array {
  const stakePath = [...path.slice(0, 3), 2, 0]
  return concatBytes(Uint8Array.of(network), keyHash(path), keyHash(stakePath))
}

const writeBech32 = (prefix: string, bytes: Uint8Array) =>
  bech32.encode(prefix, bech32.toWords(bytes), false)

function writeAddress(bytes: Uint8Array): string {
  const [header = 0] = bytes
  if (header >> 4 === 8) return base58.encode(bytes)
  return writeBech32(header % 16 === MAINNET ? 'addr' : 'addr_test', bytes)
}

export const addressAt = (path: number[]): string => writeAddress(addressBytesAt(path))

export const cardanoApp: DeviceApp = {
  name: 'Cardano ADA',
  version: '8.0.8',
  currencyId: 'cardano',
  addressAt,
  open: runCardanoApp,
}

function runCardanoApp({ confirm }: AppContext): AppRun {
  /** What the user has agreed to sign. */
  let approved: Uint8Array | undefined

  function getKey({ data }: Apdu) {
    const { publicKey, chainCode } = cardanoKey(readBytes(data).path())
    return concatBytes(withLength(publicKey), withLength(chainCode))
  }

  async function showAddress({ data }: Apdu) {
    const reader = readBytes(data)
    const [path, _stakePath] = [reader.path(), reader.path()]
    const bytes = addressBytesAt(path, reader.number(4))
    await confirm('Verify address', [writeAddress(bytes)])
    return bytes
  }

  async function review(request: Uint8Array) {
    const fields = decode(request) as Request
    approved = undefined
    await confirm('Sign transaction', describe(fields))
    approved = blake2b(encode(writeBody(fields)), { dkLen: 32 })
    return approved
  }

  function sign({ data }: Apdu) {
    if (!approved) throw new StatusError(StatusCodes.SW_BAD_STATE)
    return cardanoKey(readBytes(data).path()).sign(approved)
  }

  return answerCommands(0xe0, {
    5: getKey,
    6: showAddress,
    7: joinParts(
      (all, { p2 }) => (p2 === 1 ? undefined : review(all)),
      ({ p1 }) => p1 === 0,
    ),
    8: sign,
  })
}

type Path = number[]
type Token = [policyId: Uint8Array, name: Uint8Array, amount: bigint]
type Request = [
  network: [id: number, magic: number],
  inputs: [Uint8Array, number][],
  outputs: [destination: Uint8Array | [Path, Path], amount: bigint, tokens: Token[]][],
  certificates: [type: number, path: Path, detail: bigint | Uint8Array | null][],
  withdrawals: [Path, bigint][],
  fee: bigint,
  ttl: number,
  memoHash: Uint8Array | null,
]

/** The body of the transaction, written anew from its fields. */
function writeBody([
  [network],
  inputs,
  outputs,
  certificates,
  withdrawals,
  fee,
  ttl,
  memoHash,
]: Request) {
  const body = new Map<number, unknown>([
    [0, inputs],
    [
      1,
      outputs.map(([destination, amount, tokens]) => {
        const address =
          destination instanceof Uint8Array ? destination : addressBytesAt(destination[0], network)
        const value = tokens.length > 0 ? [amount, groupTokens(tokens)] : amount
        return new Map<number, unknown>([
          [0, address],
          [1, value],
        ])
      }),
    ],
    [2, fee],
    [3, ttl],
  ])
  if (certificates.length > 0) {
    const ABSTAIN = [2]
    const write = ([type, path, detail]: Request[3][number]) => [
      type,
      [0, keyHash(path)],
      type === 9 ? ABSTAIN : detail,
    ]
    body.set(4, certificates.map(write))
  }
  if (withdrawals.length > 0) {
    const write = ([path, amount]: Request[4][number]) =>
      [concatBytes(Uint8Array.of(0xe0 + network), keyHash(path)), amount] as const
    body.set(5, new Map(withdrawals.map(write)))
  }
  if (memoHash) body.set(7, memoHash)
  return body
}

function groupTokens(tokens: Token[]) {
  const policies = new Map<string, [Uint8Array, Map<Uint8Array, bigint>]>()
  for (const [policyId, name, amount] of tokens) {
    const [, names] = policies.get(String(policyId)) ?? [policyId, new Map()]
    policies.set(String(policyId), [policyId, names.set(name, amount)])
  }
  return new Map(policies.values())
}

const certificateNames: Record<number, string> = {
  2: 'Delegate stake',
  7: 'Register staking key',
  8: 'Deregister staking key',
  9: 'Delegate vote: always abstain',
}

function describe([, , outputs, certificates, withdrawals, fee]: Request): string[] {
  const ada = (lovelace: bigint | number) => `${Number(lovelace) / 1e6} ADA`
  return [
    ...outputs.flatMap(([destination, amount, tokens]) =>
      destination instanceof Uint8Array
        ? [
            ada(amount),
            ...tokens.map(([, name, count]) => `${count} ${new TextDecoder().decode(name)}`),
            `To ${writeAddress(destination)}`,
          ]
        : [],
    ),
    ...certificates.map(([type, , detail]) =>
      detail instanceof Uint8Array
        ? `${certificateNames[type]} to ${writeBech32('pool', detail)}`
        : `${certificateNames[type]}`,
    ),
    ...withdrawals.map(([, amount]) => `Withdraw ${ada(amount)}`),
    `Fee ${ada(fee)}`,
  ]
}
