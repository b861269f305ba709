import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import { toError } from '#core/errors/typed-error.ts'
import {
  BLOCK_VERSION,
  CommandType,
  Permissions,
} from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { ServiceMessage } from '#packages/wallet-sync/key-ring-sdk/auth/service-format.ts'
import {
  type Block,
  type Command,
  isSignedByIssuer,
  readBlocks,
  toNumber,
  toPath,
} from '../../device/key-ring/blocks.ts'
import { failure } from '../../service.ts'

export type Stream = {
  /** All blocks, in hexadecimal. */
  encoded: string
  length: number
  lastHash: string
  /** What each member may do, by its key. */
  members: ReadonlyMap<string, number>
  keyHolders: ReadonlySet<string>
  isClosed: boolean
}

export type KeyRing = {
  /** The key of the device that made it. */
  issuer: string
  streams: Map<string, Stream>
  /** What the members share, by its slug. */
  data: Map<string, { version: number; payload: string }>
}

const ROOT = 'm/'
const NO_PARENT = '00'.repeat(32)

/** Every key ring by its root id. Only blocks that their signers may write get in. */
export class KeyRings extends Map<string, KeyRing> {
  find(rootId: string): KeyRing {
    const keyRing = this.get(rootId)
    if (!keyRing) throw failure(404, ServiceMessage.noTrustchain)
    return keyRing
  }

  create(encoded: string, issuer: string): void {
    const [first] = decode(encoded)
    if ([...this.values()].some(keyRing => keyRing.issuer === issuer))
      throw refusal('the device has a key ring already')
    const keyRing: KeyRing = { issuer, streams: new Map(), data: new Map() }
    keyRing.streams.set(ROOT, extend(keyRing, newStream(NO_PARENT), encoded))
    this.set(bytesToHex(first.hash), keyRing)
  }

  openStream(rootId: string, encoded: string): void {
    const keyRing = this.find(rootId)
    const opening = decode(encoded)[0].commands[0]
    if (!opening?.fields.path) throw refusal('no stream begins like this')
    const path = writePath(toPath(opening.fields.path))
    if (keyRing.streams.has(path)) throw refusal(`there is a stream at ${path}`)
    keyRing.streams.set(path, extend(keyRing, newStream(rootId), encoded))
  }

  addBlocks(rootId: string, path: string, encoded: string): void {
    const keyRing = this.find(rootId)
    const stream = keyRing.streams.get(path)
    if (!stream || stream.isClosed) throw failure(403, ServiceMessage.outdated)
    keyRing.streams.set(path, extend(keyRing, stream, encoded))
  }
}

/** The newest open stream of each application in which somebody is a member. */
export function listMemberPaths({ streams }: KeyRing, member: string): string[] {
  const newest = new Map<string, string>()
  for (const [path, { members, isClosed }] of [...streams].sort(byIndex)) {
    if (members.has(member) && !isClosed) newest.set(applicationOf(path), path)
  }
  return [...newest.values()]
}

/** The application goes on, but without this member. */
export function isLeftOut(keyRing: KeyRing, member: string, path: string): boolean {
  const isSameApplication = (other: string) => applicationOf(other) === applicationOf(path)
  const goesOn = [...keyRing.streams].some(
    ([other, { isClosed }]) => !isClosed && isSameApplication(other),
  )
  return goesOn && !listMemberPaths(keyRing, member).some(isSameApplication)
}

const applicationOf = (path: string) => path.slice(0, path.lastIndexOf('/'))
const indexOf = (path: string) => Number.parseInt(path.slice(path.lastIndexOf('/') + 1), 10)
const byIndex = ([path]: [string, Stream], [other]: [string, Stream]) =>
  indexOf(path) - indexOf(other)

const newStream = (parent: string): Stream => ({
  encoded: '',
  length: 0,
  lastHash: parent,
  members: new Map(),
  keyHolders: new Set(),
  isClosed: false,
})

function extend(keyRing: KeyRing, stream: Stream, encoded: string): Stream {
  const extended = decode(encoded).reduce((state, block) => append(keyRing, state, block), stream)
  return { ...extended, encoded: stream.encoded + encoded }
}

function append(keyRing: KeyRing, stream: Stream, block: Block): Stream {
  if (block.version !== BLOCK_VERSION || !isSignedByIssuer(block)) throw refusal('a forged block')
  if (bytesToHex(block.parent) !== stream.lastHash) throw refusal('the stream has gone on')
  if (block.commands.length === 0) throw refusal('an empty block')
  const issuer = bytesToHex(block.issuer)
  const isDevice = issuer === keyRing.issuer
  let state = { ...stream, length: stream.length + 1, lastHash: bytesToHex(block.hash) }
  for (const [index, command] of block.commands.entries()) {
    const isFirst = stream.length === 0 && index === 0
    const isOpening = command.type === CommandType.Seed || command.type === CommandType.Derive
    if (state.isClosed || isFirst !== isOpening || (isOpening && !isDevice))
      throw refusal('a command out of place')
    const rights = isDevice ? Permissions.OWNER : (state.members.get(issuer) ?? 0)
    if (!isOpening) state = { ...state, ...obey(state, command, rights) }
  }
  return state
}

/** What the command changes. */
function obey(
  { members, keyHolders }: Stream,
  { type, fields }: Command,
  rights: number,
): Partial<Stream> {
  const may = (wanted: number) => (rights & wanted) === wanted
  if (type === CommandType.AddMember && fields.publicKey && fields.permissions) {
    const member = bytesToHex(fields.publicKey)
    const permissions = toNumber(fields.permissions)
    if (may(Permissions.ADD_MEMBER | permissions) && !members.has(member))
      return { members: new Map([...members, [member, permissions]]) }
  }
  if (type === CommandType.PublishKey && fields.recipient) {
    const recipient = bytesToHex(fields.recipient)
    if (may(Permissions.KEY_CREATOR) && members.has(recipient) && !keyHolders.has(recipient))
      return { keyHolders: new Set([...keyHolders, recipient]) }
  }
  if (type === CommandType.CloseStream && may(Permissions.OWNER)) return { isClosed: true }
  throw refusal('a command without the right to it')
}

function decode(encoded: string): [Block, ...Block[]] {
  try {
    const [first, ...others] = readBlocks(hexToBytes(encoded))
    if (first) return [first, ...others]
  } catch (error) {
    throw refusal(`malformed blocks: ${toError(error).message}`)
  }
  throw refusal('no blocks')
}

const HARDENED = 0x80000000

function writePath(path: number[]): string {
  const levels = path.map(level => (level < HARDENED ? `${level}` : `${level - HARDENED}'`))
  return `m/${levels.join('/')}`
}

const refusal = (message: string) => failure(400, message)
