import { schnorr } from '@noble/curves/secp256k1.js'
import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { addressFromScriptPublicKey, encodeKaspaAddress } from '#coins/kaspa/address.ts'
import { StatusCodes } from '#core/errors/transport-status.ts'
import type { Apdu } from '#device/apdu/apdu.ts'
import { answerCommands } from '../../device/answer-commands.ts'
import { readBytes, withLength } from '../../device/bytes.ts'
import {
  type AppContext,
  type AppRun,
  type DeviceApp,
  StatusError,
} from '../../device/device-app.ts'
import { secp256k1Key } from '../../device/test-keys.ts'
import { writeCoins } from '../../device/write-coins.ts'
import { type ChainOutput, hashForSignature } from './signature-hash.ts'

// Unverified, like the wallet's side: nobody has seen what the real app takes.

const HARDENED = 0x80000000
const PURPOSE = [HARDENED + 44, HARDENED + 111111]

export const addressAt = (path: number[]): string =>
  encodeKaspaAddress(schnorr.getPublicKey(secp256k1Key(path).privateKey))

export const lockAt = (path: number[]): string =>
  `20${bytesToHex(schnorr.getPublicKey(secp256k1Key(path).privateKey))}ac`

export const kaspaApp: DeviceApp = {
  name: 'Kaspa',
  version: '1.0.0',
  currencyId: 'kaspa',
  addressAt,
  open: runKaspaApp,
}

type Input = { transactionId: string; index: number; amount: bigint; path: number[] }
type Signing = {
  outputCount: number
  inputCount: number
  account: number
  change: string
  inputs: Input[]
  outputs: ChainOutput[]
  isApproved?: boolean
}

function runKaspaApp({ confirm, version }: AppContext): AppRun {
  let signing: Signing | undefined

  async function getKey({ p1, data }: Apdu) {
    const path = readBytes(data).path()
    if (p1 === 1) await confirm('Verify address', [addressAt(path)])
    const { publicKey, chainCode } = secp256k1Key(path).node
    return concatBytes(withLength(publicKey as Uint8Array), withLength(chainCode as Uint8Array))
  }

  function sign({ p1, data }: Apdu) {
    const reader = readBytes(data)
    const amount = () => BigInt(reader.number(4)) * 2n ** 32n + BigInt(reader.number(4))
    if (p1 === 0) {
      const [, outputCount = 0, inputCount = 0, branch = 0] = reader.take(4)
      const [index, account] = [reader.number(4), reader.number(4)]
      const change = lockAt([...PURPOSE, account, branch, index])
      signing = { outputCount, inputCount, account, change, inputs: [], outputs: [] }
      return undefined
    }
    if (!signing) throw new StatusError(StatusCodes.SW_BAD_STATE)
    if (p1 === 3) return signInput(signing, reader.number(1))
    if (signing.isApproved) throw new StatusError(StatusCodes.SW_BAD_STATE)
    if (p1 === 1) {
      signing.outputs.push({ amount: amount(), script: bytesToHex(reader.rest()) })
      return undefined
    }
    signing.inputs.push({
      amount: amount(),
      transactionId: bytesToHex(reader.take(32)),
      index: reader.number(4),
      path: [...PURPOSE, signing.account, reader.number(1), reader.number(4)],
    })
    return signing.inputs.length === signing.inputCount ? review(signing) : undefined
  }

  async function review(whole: Signing): Promise<undefined> {
    const { inputs, outputs, outputCount, change } = whole
    if (outputs.length !== outputCount) throw new StatusError(StatusCodes.INCORRECT_DATA)
    const sum = (parts: { amount: bigint }[]) =>
      parts.reduce((total, { amount }) => total + amount, 0n)
    const payments = outputs.filter(({ script }) => script !== change)
    await confirm('Sign transaction', [
      ...payments.flatMap(({ amount, script }) => [
        writeCoins('kaspa', amount),
        addressFromScriptPublicKey(script),
      ]),
      `Fee ${writeCoins('kaspa', sum(inputs) - sum(outputs))}`,
    ])
    whole.isApproved = true
  }

  function signInput(whole: Signing, index: number): Uint8Array {
    const input = whole.inputs[index]
    if (!input || !whole.isApproved) throw new StatusError(StatusCodes.SW_BAD_STATE)
    const spent = { amount: input.amount, script: lockAt(input.path) }
    return schnorr.sign(hashForSignature(whole, index, spent), secp256k1Key(input.path).privateKey)
  }

  return answerCommands(0xe0, {
    3: () => Uint8Array.from(version.split('.').map(Number)),
    5: getKey,
    6: sign,
  })
}
