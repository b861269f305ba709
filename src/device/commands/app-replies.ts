import type { ApduParser } from '../apdu/apdu-parser.ts'
import { InvalidDeviceResponseError } from './command-errors.ts'
import { required } from './define-command.ts'

// Replies that the apps of many coins have in common.

export function readAppAddress(reply: ApduParser): { publicKey: string; address: string } {
  return {
    publicKey: reply.encodeToHexaString(readField(reply, 'public key')),
    address: reply.encodeToString(readField(reply, 'address')),
  }
}

const CHAIN_CODE_LENGTH = 32

/** Some apps add the chain code when they are asked for it. */
export function readAddressAndChainCode(reply: ApduParser) {
  const answer = readAppAddress(reply)
  const code = required(reply.extractFieldByLength(CHAIN_CODE_LENGTH), 'Cannot extract chain code')
  return { ...answer, chainCode: reply.encodeToHexaString(code) }
}

export function readAppConfig(reply: ApduParser): { flags: number; version: string } {
  const flags = required(reply.extract8BitUInt(), 'Cannot extract config flags')
  return { flags, version: readVersion(reply) }
}

export const readVersion = (reply: ApduParser): string =>
  required(reply.extractFieldByLength(3), 'Cannot extract version').join('.')

/** The whole reply. */
export function readSignature(reply: ApduParser): Uint8Array {
  const signature = reply.extractRest()
  if (signature.length === 0) throw new InvalidDeviceResponseError('No signature returned')
  return signature
}

function readField(reply: ApduParser, name: string): Uint8Array {
  const length = required(reply.extract8BitUInt(), `Cannot extract ${name} length`)
  return required(reply.extractFieldByLength(length), `Cannot extract ${name}`)
}
