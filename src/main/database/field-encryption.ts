import { createCipheriv, createDecipheriv, randomBytes, scrypt } from 'node:crypto'
import { DBWrongPassword } from './database-errors.ts'

/** A password turned into a key. The salt travels with each value that it encrypts. */
export type FieldKey = { salt: string; cost: number; key: Buffer }

/** Exponent of the scrypt cost: 128 MB of memory and about a third of a second. */
export const DEFAULT_COST = 17

/** Stored as a JSON text: `"sealed:<cost>:<salt>:<nonce>:<cipher text with tag>"`. */
const PREFIX = '"sealed:'
const NONCE_LENGTH = 12
const TAG_LENGTH = 16

export function createFieldKey(password: string, cost = DEFAULT_COST): Promise<FieldKey> {
  return deriveFieldKey(password, randomBytes(16).toString('base64url'), cost)
}

/** The key that the password gives for an encrypted value. Whether it fits, `unseal` tells. */
export function fieldKeyOf(sealed: Uint8Array, password: string): Promise<FieldKey> {
  const [, cost, salt] = headerOf(sealed)
  return deriveFieldKey(password, salt, Number(cost))
}

/** Values that one password has encrypted share it. */
export function saltOf(sealed: Uint8Array): string {
  return headerOf(sealed)[2]
}

export function isSealed(value: Uint8Array | undefined): value is Uint8Array {
  return value !== undefined && textOf(value, 0, PREFIX.length) === PREFIX
}

/** The name of the field is authenticated too: one value cannot stand in for another. */
export function seal({ key, salt, cost }: FieldKey, field: string, plain: Uint8Array): Uint8Array {
  const nonce = randomBytes(NONCE_LENGTH)
  const cipher = createCipheriv('aes-256-gcm', key, nonce).setAAD(Buffer.from(field))
  const parts = [cipher.update(plain), cipher.final()]
  const body = Buffer.concat([...parts, cipher.getAuthTag()]).toString('base64url')
  return Buffer.from(`${PREFIX}${cost}:${salt}:${nonce.toString('base64url')}:${body}"`, 'latin1')
}

export function unseal({ key }: FieldKey, field: string, sealed: Uint8Array): Uint8Array {
  const header = headerOf(sealed)
  const start = header.join(':').length + 1
  const body = Buffer.from(textOf(sealed, start, sealed.length - 1), 'base64url')
  const tagStart = body.length - TAG_LENGTH
  try {
    const decipher = createDecipheriv('aes-256-gcm', key, Buffer.from(header[3], 'base64url'))
      .setAAD(Buffer.from(field))
      .setAuthTag(body.subarray(tagStart))
    const plain = decipher.update(body.subarray(0, tagStart))
    decipher.final()
    return plain
  } catch (cause) {
    throw new DBWrongPassword(undefined, undefined, { cause })
  }
}

function deriveFieldKey(password: string, salt: string, cost: number): Promise<FieldKey> {
  const N = 2 ** cost
  const options = { N, r: 8, p: 1, maxmem: 256 * N * 8 }
  return new Promise((resolve, reject) =>
    scrypt(password.normalize('NFKC'), salt, 32, options, (error, key) =>
      error ? reject(error) : resolve({ salt, cost, key }),
    ),
  )
}

function headerOf(sealed: Uint8Array): [prefix: string, cost: string, salt: string, nonce: string] {
  const [prefix = '', cost = '', salt = '', nonce = ''] = textOf(sealed, 0, 128).split(':')
  return [prefix, cost, salt, nonce]
}

function textOf(bytes: Uint8Array, start: number, end: number): string {
  return Buffer.from(bytes.buffer, bytes.byteOffset, bytes.length).toString('latin1', start, end)
}
