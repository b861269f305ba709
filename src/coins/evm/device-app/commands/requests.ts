import { bytesToHex, concatBytes } from '@noble/hashes/utils.js'
import { getAddress, type Hex, hexToBytes, numberToBytes } from 'viem'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import { isHexaString } from '#core/encoding/hex.ts'
import type { ApduParser } from '#device/apdu/apdu-parser.ts'
import { readAppConfig } from '#device/commands/app-replies.ts'
import { InvalidDeviceResponseError } from '#device/commands/command-errors.ts'
import { required } from '#device/commands/define-command.ts'
import {
  type DeviceSignature,
  type EthereumRequest,
  inParts,
  readDeviceSignature,
  readFinalSignature,
  readNothing,
  withLength,
} from './ethereum-request.ts'

export type AddressOptions = {
  /** Shown until the user has compared it. */
  checkOnDevice?: boolean
  returnChainCode?: boolean
  /** Names the network beside the address that is shown. */
  chainId?: number
}
export type DeviceAddress = { publicKey: string; address: string; chainCode?: string }

export function getAddressRequest(
  path: string,
  { checkOnDevice = false, returnChainCode = false, chainId = 1 }: AddressOptions = {},
): EthereumRequest<DeviceAddress> {
  const serializedPath = serializeDerivationPath(path)
  const data = checkOnDevice
    ? concatBytes(serializedPath, numberToBytes(chainId, { size: 8 }))
    : serializedPath
  return {
    apdus: [{ ins: 0x02, p1: Number(checkOnDevice), p2: Number(returnChainCode), data }],
    read: reply => readAddress(reply, returnChainCode),
  }
}

function readAddress(reply: ApduParser, hasChainCode: boolean): DeviceAddress {
  const keyLength = required(reply.extract8BitUInt(), 'Public key length is missing')
  const publicKey = required(reply.extractFieldByLength(keyLength), 'Public key is missing')
  const length = required(reply.extract8BitUInt(), 'Ethereum address length is missing')
  const text = required(reply.extractFieldByLength(length), 'Ethereum address is missing')
  const address = `0x${reply.encodeToString(text)}`
  if (!isHexaString(address)) throw new InvalidDeviceResponseError('Invalid Ethereum address')
  const answer = { publicKey: bytesToHex(publicKey), address }
  if (!hasChainCode) return answer
  const chainCode = required(reply.extractFieldByLength(32), 'Invalid Chaincode')
  return { ...answer, chainCode: bytesToHex(chainCode) }
}

export function signTransactionRequest(
  path: string,
  transaction: Uint8Array,
): EthereumRequest<DeviceSignature> {
  return { apdus: describeTransaction(path, transaction, 0), read: readFinalSignature }
}

/** The device keeps the transaction until it was told how to show it. */
export function storeTransactionRequest(
  path: string,
  transaction: Uint8Array,
): EthereumRequest<void> {
  return { apdus: describeTransaction(path, transaction, 1), read: readNothing }
}

function describeTransaction(path: string, transaction: Uint8Array, p2: number) {
  const data = concatBytes(serializeDerivationPath(path), transaction)
  return inParts(data, isFirst => ({ ins: 0x04, p1: isFirst ? 0 : 0x80, p2 }))
}

/** Shows what was stored and described, and signs it. */
export const startTransactionRequest: EthereumRequest<DeviceSignature> = {
  apdus: [{ ins: 0x04, p2: 2 }],
  read: readDeviceSignature,
}

export type EthereumAppConfig = {
  blindSigningEnabled: boolean
  /** The user lets a service look for threats in what is signed. */
  web3ChecksEnabled: boolean
  /** The user was asked for it. */
  web3ChecksOptIn: boolean
  version: string
}

export const getAppConfigRequest: EthereumRequest<EthereumAppConfig> = {
  apdus: [{ ins: 0x06 }],
  read(reply) {
    const { flags, version } = readAppConfig(reply)
    return {
      blindSigningEnabled: (flags & 0x01) > 0,
      web3ChecksEnabled: (flags & 0x10) > 0,
      web3ChecksOptIn: (flags & 0x20) > 0,
      version,
    }
  },
}

/** Asks the user, and tells what was answered. */
export const web3CheckOptInRequest: EthereumRequest<boolean> = {
  apdus: [{ ins: 0x32, p1: 1 }],
  read: reply => Boolean(reply.extract8BitUInt()),
}

/** Some descriptors hold only together with the challenge that the device gave last. */
export const getChallengeRequest: EthereumRequest<string> = {
  apdus: [{ ins: 0x20 }],
  read: reply => bytesToHex(required(reply.extractFieldByLength(4), 'Challenge key is missing')),
}

export function signPersonalMessageRequest(
  path: string,
  message: Uint8Array,
): EthereumRequest<DeviceSignature> {
  const length = numberToBytes(message.length, { size: 4 })
  const data = concatBytes(serializeDerivationPath(path), length, message)
  const apdus = inParts(data, isFirst => ({ ins: 0x08, p1: isFirst ? 0 : 0x80 }))
  return { apdus, read: readFinalSignature }
}

/** Without hashes it signs the message that the device has got field by field. */
export function signTypedDataRequest(
  path: string,
  hashes?: { domainHash: Hex; messageHash: Hex },
): EthereumRequest<DeviceSignature> {
  const hashBytes = hashes
    ? [hashes.domainHash, hashes.messageHash].map(hash => hexToBytes(hash))
    : []
  const data = concatBytes(serializeDerivationPath(path), ...hashBytes)
  return { apdus: [{ ins: 0x0c, p2: hashes ? 0 : 1, data }], read: readDeviceSignature }
}

/** After EIP-7702: lets an account run the code of a contract. */
export type DelegationAuthorization = { chainId: number; address: string; nonce: number }

export function signAuthorizationRequest(
  path: string,
  { chainId, address, nonce }: DelegationAuthorization,
): EthereumRequest<DeviceSignature> {
  const fields = [
    Uint8Array.of(1),
    hexToBytes(getAddress(address)),
    numberToBytes(chainId, { size: 8 }),
    numberToBytes(nonce, { size: 8 }),
  ]
  const block = concatBytes(
    ...fields.map((value, tag) => Uint8Array.of(tag, value.length, ...value)),
  )
  const data = concatBytes(serializeDerivationPath(path), withLength(block))
  const apdus = inParts(data, isFirst => ({ ins: 0x34, p1: Number(isFirst) }))
  return { apdus, read: readFinalSignature }
}
