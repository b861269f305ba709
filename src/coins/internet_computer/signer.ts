import { bytesToHex, concatBytes, hexToBytes } from '@noble/hashes/utils.js'
import { splitDerivationPath, uint32Bytes } from '#core/derivation/derivation-path.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import { splitInChunks } from '#device/commands/split-in-chunks.ts'
import { createAppClient } from '#device/device-actions/app-signer.ts'
import { createSignerModule } from '#device/signers/signer-module.ts'
import { addressOfKey } from './address.ts'

// How the app takes a path, and how it is asked for its version, was never tried with a device.

const GET_VERSION = 0x00
const GET_ADDRESS = 0x01
const SIGN_TRANSFER = 0x02
const SIGN_CALL = 0x03

const FIRST = 0
const MIDDLE = 1
const LAST = 2

export const icpSigner = createSignerModule(session => {
  const app = createAppClient(session, { cla: 0x11 })

  const sign = (
    ins: number,
    p2: number,
    path: string,
    message: Uint8Array,
    read: typeof readOne,
  ) => {
    const parts = splitInChunks(message).map(({ chunkedData: data, more }) => {
      return { ins, p1: more ? MIDDLE : LAST, p2, data }
    })
    const first = { ins, p1: FIRST, p2, data: writePath(path) }
    return app.ask([first, ...parts], read, 'SignTransaction')
  }

  return {
    getAppConfiguration: () => app.ask([{ ins: GET_VERSION }], readConfiguration),

    getAddress: (path: string, { verify = false } = {}) =>
      app.ask(
        [{ ins: GET_ADDRESS, p1: Number(verify), data: writePath(path) }],
        readAddress,
        verify ? 'VerifyAddress' : 'None',
      ),

    /** A call alone, or with the question for its answer. Gives as many signatures. */
    signTransaction(path: string, transaction: string, { isStake = false } = {}) {
      const [call = new Uint8Array(), question] = transaction.split(' ').map(hexToBytes)
      if (!question) return sign(SIGN_TRANSFER, Number(isStake), path, call, readOne)
      const both = concatBytes(withLength(question), withLength(call))
      return sign(SIGN_CALL, 0, path, both, readTwo)
    },
  }
})

function writePath(path: string): Uint8Array {
  const levels = splitDerivationPath(path)
  if (levels.length !== 5) throw new Error(`expected 5 path elements, got ${levels.length}`)
  return uint32Bytes(levels, true)
}

const withLength = (message: Uint8Array): Uint8Array =>
  concatBytes(uint32Bytes([message.length], true), message)

function readConfiguration(reply: ApduParser) {
  const { flags, version } = readAppConfig(reply)
  const locked = required(reply.extract8BitUInt(), 'Cannot extract version')
  return { version, testMode: flags !== 0, locked: locked !== 0 }
}

function readAddress(reply: ApduParser) {
  const key = required(reply.extractFieldByLength(65), 'Cannot extract address')
  reply.extractFieldByLength(29)
  const account = required(reply.extractFieldByLength(32), 'Cannot extract address')
  const [publicKey, address] = [bytesToHex(key), bytesToHex(account)]
  if (addressOfKey(publicKey) !== address) {
    throw new InvalidDeviceResponseError(`${address} is not the address of the app's key`)
  }
  return { publicKey, address }
}

function readOne(reply: ApduParser): string {
  reply.extractFieldByLength(43)
  return bytesToHex(required(reply.extractFieldByLength(64), 'Signature is malformed'))
}

function readTwo(reply: ApduParser): string {
  const readSignature = () => {
    reply.extractFieldByLength(32)
    return bytesToHex(required(reply.extractFieldByLength(64), 'Signature is malformed'))
  }
  const signatures = `${readSignature()} ${readSignature()}`
  if (reply.getUnparsedRemainingLength() > 0) {
    throw new InvalidDeviceResponseError('Signature is malformed')
  }
  return signatures
}
