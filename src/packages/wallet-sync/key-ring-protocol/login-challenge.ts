import { sha256 } from '@noble/hashes/sha2.js'
import { concatBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { readFields, readValue, writeValue } from './fields.ts'
import { LOGIN_NONCE_LENGTH, LOGIN_WORD } from './wire-format.ts'

/** What a service asks to have signed, to know who speaks to it. */
export type LoginChallenge = { host: string; nonce: Uint8Array }

export function writeLoginChallenge({ host, nonce }: LoginChallenge): Uint8Array {
  return concatBytes(writeValue('text', host), writeValue('bytes', nonce))
}

export function readLoginChallenge(bytes: Uint8Array): LoginChallenge {
  const [host, nonce, ...rest] = readFields(bytes)
  const challenge = { host: readValue('text', host), nonce: readValue('bytes', nonce) }
  if (rest.length > 0 || challenge.nonce.length !== LOGIN_NONCE_LENGTH) {
    throw new Error('The service sent something else than a login challenge')
  }
  return challenge
}

/**
 * The digest to sign. The bytes of the service are never signed as they came: the same key signs
 * blocks, and the service could send one.
 */
export function hashLoginChallenge(challenge: LoginChallenge): Uint8Array {
  return sha256(concatBytes(utf8ToBytes(LOGIN_WORD), writeLoginChallenge(challenge)))
}
