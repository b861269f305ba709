import { bytesToHex, hexToBytes, randomBytes } from '@noble/hashes/utils.js'
import {
  type CommandBlock,
  decodeBlocks,
  encodeBlocks,
  hashCommandBlock,
} from '#packages/wallet-sync/key-ring-protocol/command-block.ts'
import { toPathText } from '#packages/wallet-sync/key-ring-protocol/derivation-path.ts'
import {
  hashLoginChallenge,
  readLoginChallenge,
  writeLoginChallenge,
} from '#packages/wallet-sync/key-ring-protocol/login-challenge.ts'
import { isSignedBy } from '#packages/wallet-sync/key-ring-protocol/signatures.ts'
import { CommandType } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import type { ChallengeResponse, JWT } from '../auth/trustchain-api.ts'
import { type MemoryRequest, Refusal } from './memory-services.ts'

type Streams = Map<string, CommandBlock[]>
/** A member names its key ring, a device none. */
type Login = { publicKey: string; rootId?: string }

/** Keeps the streams of key rings. It checks logins, and what a block follows, but no more. */
export class MemoryTrustchainService {
  readonly host = 'trustchain.test'
  readonly trustchains = new Map<string, Streams>()
  /** "PUT commands" and the like, in the order in which they came. */
  readonly writes: string[] = []
  private readonly logins = new Map<string, Login>()
  private readonly challenges = new Set<string>()

  handle = ({ method, path, token, body }: MemoryRequest): unknown => {
    const [, , resource = '', id = '', part = ''] = path.split('/')
    if (resource === 'challenge') return this.giveChallenge()
    if (resource === 'authenticate') return this.logIn(body)
    if (resource === 'refresh') return this.describe(token)
    const login = this.loginOf(token)
    if (resource === 'trustchains') return this.describe(token).permissions
    if (method !== 'GET') this.writes.push([method, part || resource].join(' '))
    if (resource === 'seed') return this.addStream(new Map(), body.stream)
    const streams = this.trustchains.get(id)
    if (!streams) throw new Refusal('No such trustchain', 404)
    if (!this.listPaths(login, id, streams).length) throw new Refusal('JWT contains no permission')
    if (part === 'derivation') return this.addStream(streams, body.stream)
    if (part === 'commands') return this.append(streams, body)
    if (method === 'DELETE') return void this.trustchains.delete(id)
    return Object.fromEntries(
      [...streams].map(([path, blocks]) => [path, bytesToHex(encodeBlocks(blocks))]),
    )
  }

  /** Where the holder of the token may write data. */
  permissionsOf(token: string): JWT['permissions'] {
    return this.describe(token).permissions
  }

  isClosed(rootId: string, path: string): boolean {
    return isEnded(this.trustchains.get(rootId)?.get(path))
  }

  private giveChallenge() {
    const tlv = bytesToHex(writeLoginChallenge({ host: this.host, nonce: randomBytes(32) }))
    this.challenges.add(tlv)
    return { json: { host: this.host, tlv }, tlv }
  }

  private logIn({ challenge, signature }: ChallengeResponse): JWT {
    const tlv = String(challenge.tlv)
    if (!this.challenges.delete(tlv)) throw new Refusal('This challenge is used up')
    const { publicKey } = signature.credential
    const digest = hashLoginChallenge(readLoginChallenge(hexToBytes(tlv)))
    if (!isSignedBy(digest, hexToBytes(signature.signature), hexToBytes(publicKey))) {
      throw new Refusal('The signature is wrong')
    }
    const attestation = hexToBytes(signature.attestation ?? '')
    const rootId = attestation[0] === 2 ? new TextDecoder().decode(attestation.slice(2)) : undefined
    if (rootId) {
      const streams = this.trustchains.get(rootId)
      if (!streams) throw new Refusal('No such trustchain', 404)
      if (!this.listPaths({ publicKey, rootId }, rootId, streams).length) {
        throw new Refusal('Not a member of trustchain')
      }
    }
    const token = bytesToHex(randomBytes(8))
    this.logins.set(token, { publicKey, rootId })
    return this.describe(token)
  }

  private loginOf(token: string): Login {
    const login = this.logins.get(token)
    if (!login) throw new Refusal('Who are you?', 401)
    return login
  }

  private describe(accessToken: string): JWT {
    const login = this.loginOf(accessToken)
    const permissions: JWT['permissions'] = {}
    for (const [rootId, streams] of this.trustchains) {
      const paths = this.listPaths(login, rootId, streams)
      if (paths.length) permissions[rootId] = Object.fromEntries(paths.map(path => [path, {}]))
    }
    return { accessToken, permissions }
  }

  private listPaths(login: Login, rootId: string, streams: Streams): string[] {
    const [root] = streams.get('m/') ?? []
    if (!login.rootId) {
      const isOwn = root && bytesToHex(root.issuer) === login.publicKey
      return isOwn ? [...streams.keys()] : []
    }
    if (login.rootId !== rootId) return []
    const open = [...streams].filter(
      ([, blocks]) => !isEnded(blocks) && isMember(blocks, login.publicKey),
    )
    return open.slice(-1).map(([path]) => path)
  }

  private addStream(streams: Streams, hex: string): void {
    const blocks = decodeBlocks(hexToBytes(hex))
    const [first] = blocks
    const opening = first?.commands[0]
    if (!first || !opening) throw new Refusal('The stream is empty', 400)
    const isRoot = opening.type === CommandType.Seed
    const path = opening.type === CommandType.Derive ? toPathText(opening.path) : 'm/'
    if (streams.has(path)) throw new Refusal('The stream exists', 409)
    streams.set(path, blocks)
    if (isRoot) this.trustchains.set(bytesToHex(hashCommandBlock(first)), streams)
  }

  private append(streams: Streams, { path, blocks }: { path: string; blocks: string[] }): void {
    const stream = streams.get(path) ?? []
    for (const block of blocks.flatMap(hex => decodeBlocks(hexToBytes(hex)))) {
      const last = stream.at(-1)
      if (!last || bytesToHex(hashCommandBlock(last)) !== bytesToHex(block.parent)) {
        throw new Refusal('The block does not follow the last one', 409)
      }
      stream.push(block)
    }
  }
}

function isEnded(blocks: readonly CommandBlock[] = []): boolean {
  return blocks.some(({ commands }) =>
    commands.some(({ type }) => type === CommandType.CloseStream),
  )
}

function isMember(blocks: readonly CommandBlock[], publicKey: string): boolean {
  return blocks.some(({ commands }) =>
    commands.some(
      one => one.type === CommandType.AddMember && bytesToHex(one.publicKey) === publicKey,
    ),
  )
}
