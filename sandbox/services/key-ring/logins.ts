import { secp256k1 } from '@noble/curves/secp256k1.js'
import { bytesToHex, hexToBytes, randomBytes } from '@noble/hashes/utils.js'
import { z } from 'zod'
import { ServiceMessage } from '#packages/wallet-sync/key-ring-sdk/auth/service-format.ts'
import { writeLoginChallenge, writeSignedLogin } from '../../device/key-ring/blocks.ts'
import { failure } from '../../service.ts'
import { isLeftOut, type KeyRing, type KeyRings, listMemberPaths } from './key-rings.ts'

const CHALLENGE_MILLISECONDS = 5 * 60_000
const TOKEN_MILLISECONDS = 10 * 60_000
/** What a member's attestation begins with, before the length and the text of the root id. */
const MEMBER = 2

type Permissions = Record<string, Record<string, object>>
type Login = {
  publicKey: string
  /** A member's key ring; a device reaches those that it has made. */
  rootId?: string
}
type Token = Login & { permissions: Permissions; end: number }

const hex = z.string().regex(/^([0-9a-f]{2})+$/)
const challengeResponse = z.object({
  challenge: z.object({ host: z.string(), nonce: hex }),
  signature: z.object({
    credential: z.object({
      version: z.literal(0),
      curveId: z.literal(33),
      signAlgorithm: z.literal(1),
      publicKey: hex.length(66),
    }),
    signature: hex.length(128),
    attestation: hex,
  }),
})

export type Logins = ReturnType<typeof createLogins>

/** Who may do what. `getHost` names the service as it stands in the wallet's settings. */
export function createLogins(keyRings: KeyRings, getHost: () => string) {
  const challenges = new Map<string, number>()
  const tokens = new Map<string, Token>()

  function letIn(login: Login) {
    const permissions = listPermissions(keyRings, login)
    const accessToken = bytesToHex(randomBytes(32))
    tokens.set(accessToken, { ...login, permissions, end: Date.now() + TOKEN_MILLISECONDS })
    return { accessToken, permissions }
  }

  function readToken(accessToken: string | undefined, isExpiredFine = false): Token {
    const token = tokens.get(accessToken ?? '')
    if (!token) throw failure(401, 'Unknown token')
    if (!isExpiredFine && token.end < Date.now())
      throw failure(401, `${ServiceMessage.expired}, see ${ServiceMessage.refreshable}`)
    return token
  }

  return {
    challenge() {
      const challenge = { host: getHost(), nonce: randomBytes(32) }
      const nonce = bytesToHex(challenge.nonce)
      challenges.set(nonce, Date.now() + CHALLENGE_MILLISECONDS)
      const tlv = bytesToHex(writeLoginChallenge(challenge))
      return { json: { host: challenge.host, nonce }, tlv }
    },

    authenticate(body: unknown) {
      const response = challengeResponse.safeParse(body)
      if (!response.success) throw failure(400, response.error.message)
      const { challenge, signature: signed } = response.data
      const end = challenges.get(challenge.nonce) ?? 0
      challenges.delete(challenge.nonce)
      if (end < Date.now()) throw failure(401, 'Unknown challenge')
      // The host is the service's own, whatever came back.
      const login = writeSignedLogin({ host: getHost(), nonce: hexToBytes(challenge.nonce) })
      const { publicKey } = signed.credential
      if (!secp256k1.verify(hexToBytes(signed.signature), login, hexToBytes(publicKey)))
        throw failure(401, 'Wrong signature')
      const [kind, length = 0, ...text] = hexToBytes(signed.attestation)
      const rootId = new TextDecoder().decode(Uint8Array.from(text.slice(0, length)))
      return letIn(kind === MEMBER ? { publicKey, rootId } : { publicKey })
    },

    refresh: (request: Request) => letIn(readToken(bearerOf(request), true)),

    readToken: (request: Request) => readToken(bearerOf(request)),

    listKeyRings: (request: Request) => listPermissions(keyRings, readToken(bearerOf(request))),

    /** The member's key ring; nothing when the token is not good any more. */
    findKeyRing(accessToken: string): string | undefined {
      const token = tokens.get(accessToken)
      return token && token.end >= Date.now() ? token.rootId : undefined
    },

    /** The key ring, if the token still opens it. A `path` must be the one that the token is for. */
    enter(accessToken: string | undefined, rootId: string, path?: string): KeyRing {
      const { publicKey, permissions } = readToken(accessToken)
      const keyRing = keyRings.find(rootId)
      if (keyRing.issuer === publicKey) return keyRing
      const paths = Object.keys(permissions[rootId] ?? {})
      if (paths.length === 0 || paths.every(granted => isLeftOut(keyRing, publicKey, granted)))
        throw failure(403, ServiceMessage.noPermission)
      if (path !== undefined && !paths.includes(path)) throw failure(403, ServiceMessage.outdated)
      return keyRing
    },
  }
}

export const bearerOf = ({ headers }: Request) =>
  headers.get('Authorization')?.replace(/^Bearer /, '')

function listPermissions(keyRings: KeyRings, { publicKey, rootId }: Login): Permissions {
  const grant = (paths: Iterable<string>) => Object.fromEntries([...paths].map(path => [path, {}]))
  if (rootId === undefined) {
    const own = [...keyRings].filter(([, { issuer }]) => issuer === publicKey)
    return Object.fromEntries(own.map(([id, { streams }]) => [id, grant(streams.keys())]))
  }
  const paths = listMemberPaths(keyRings.find(rootId), publicKey)
  if (paths.length === 0) throw failure(403, ServiceMessage.notMember[0])
  return { [rootId]: grant(paths) }
}
