import { createCipheriv, createDecipheriv, createECDH, hkdfSync, randomBytes } from 'node:crypto'
import { secp256k1 } from '@noble/curves/secp256k1.js'
import { equalBytes } from '@noble/curves/utils.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { HDKey } from '@scure/bip32'
import { StatusCodes } from '#core/errors/transport-status.ts'
import { STREAM_KEY_WORD } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { StatusError } from '../device-app.ts'
import type { CommandFields } from './blocks.ts'

/** The private key, then its BIP-32 chain code. */
export type StreamKey = Uint8Array

const CIPHER = 'aes-256-cbc'

export function makeRootKey(): StreamKey {
  return concatBytes(secp256k1.utils.randomSecretKey(), new Uint8Array(randomBytes(32)))
}

export function deriveKey(root: StreamKey, path: number[]): StreamKey {
  const rootNode = new HDKey({ privateKey: root.slice(0, 32), chainCode: root.slice(32) })
  const { privateKey, chainCode } = path.reduce((node, level) => node.deriveChild(level), rootNode)
  if (!privateKey || !chainCode) throw new Error('a private root has private children')
  return concatBytes(privateKey, chainCode)
}

export function toGroupKey(streamKey: StreamKey): Uint8Array {
  return secp256k1.getPublicKey(streamKey.slice(0, 32))
}

/** The fields that carry the key to one member, who alone can open them. */
export function sealKey(streamKey: StreamKey, recipient: Uint8Array): CommandFields {
  const sender = createECDH('secp256k1')
  sender.generateKeys()
  const ephemeralPublicKey = new Uint8Array(sender.getPublicKey(null, 'compressed'))
  const salt = concatBytes(ephemeralPublicKey, recipient)
  const key = mixKey(sender.computeSecret(recipient), salt, toGroupKey(streamKey))
  const initializationVector = new Uint8Array(randomBytes(16))
  const cipher = createCipheriv(CIPHER, key, initializationVector).setAutoPadding(false)
  const encryptedXpriv = new Uint8Array(Buffer.concat([cipher.update(streamKey), cipher.final()]))
  return { initializationVector, encryptedXpriv, ephemeralPublicKey }
}

export function openKey(
  sealed: CommandFields,
  groupKey: Uint8Array,
  privateKey: Uint8Array,
): StreamKey {
  const { initializationVector, encryptedXpriv, ephemeralPublicKey } = sealed
  if (!initializationVector || !encryptedXpriv || !ephemeralPublicKey) throw badKey()
  const recipient = createECDH('secp256k1')
  recipient.setPrivateKey(privateKey)
  const salt = concatBytes(ephemeralPublicKey, secp256k1.getPublicKey(privateKey))
  const key = mixKey(recipient.computeSecret(ephemeralPublicKey), salt, groupKey)
  const decipher = createDecipheriv(CIPHER, key, initializationVector).setAutoPadding(false)
  const opened = Buffer.concat([decipher.update(encryptedXpriv), decipher.final()])
  const streamKey = new Uint8Array(opened)
  if (!equalBytes(toGroupKey(streamKey), groupKey)) throw badKey()
  return streamKey
}

function mixKey(secret: Uint8Array, salt: Uint8Array, groupKey: Uint8Array): Uint8Array {
  const info = concatBytes(utf8ToBytes(STREAM_KEY_WORD), groupKey)
  return new Uint8Array(hkdfSync('sha256', secret, salt, info, 32))
}

const badKey = () => new StatusError(StatusCodes.INCORRECT_DATA)
