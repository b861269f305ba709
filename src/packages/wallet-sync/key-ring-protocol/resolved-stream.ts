import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import {
  type Command,
  type CommandBlock,
  type CommandOf,
  hashCommandBlock,
  isOpening,
  NO_PARENT,
} from './command-block.ts'
import { InvalidTrustchain } from './invalid-trustchain.ts'
import { isSignatureValid } from './signatures.ts'
import type { SealedStreamKey } from './stream-key.ts'
import { BLOCK_VERSION, CommandType, Permissions } from './wire-format.ts'

export type TrustchainMember = {
  /** The public key, 66 hexadecimal digits. */
  id: string
  name: string
  /** Flags of `Permissions`. */
  permissions: number
}

type StreamState = {
  isClosed: boolean
  membersData: TrustchainMember[]
  /** By public key in hexadecimal, as the keys are. The device that opened the stream is no member. */
  permissions: Map<string, number>
  keys: Map<string, SealedStreamKey>
  topic: Uint8Array | null
  groupPublicKey: Uint8Array
  derivationPath: readonly number[]
}

/** A stream after all its blocks. */
export class ResolvedCommandStream {
  private readonly state: StreamState | null

  constructor(state: StreamState | null) {
    this.state = state
  }

  isCreated(): boolean {
    return this.state !== null
  }
  isClosed(): boolean {
    return this.state?.isClosed ?? false
  }
  getMembers(): Uint8Array[] {
    return this.getMembersData().map(({ id }) => hexToBytes(id))
  }
  getMembersData(): readonly TrustchainMember[] {
    return this.state?.membersData ?? []
  }
  getTopic(): Uint8Array | null {
    return this.state?.topic ?? null
  }
  isOwner(key: Uint8Array): boolean {
    return this.permissionsOf(key) === Permissions.OWNER
  }
  isKeyCreator(key: Uint8Array): boolean {
    return (this.permissionsOf(key) & Permissions.KEY_CREATOR) > 0
  }
  isMemberAdder(key: Uint8Array): boolean {
    return (this.permissionsOf(key) & Permissions.ADD_MEMBER) > 0
  }
  isMemberRemover(key: Uint8Array): boolean {
    return (this.permissionsOf(key) & Permissions.REMOVE_MEMBER) > 0
  }
  ownsKey(key: Uint8Array): boolean {
    return this.getEncryptedKey(key) !== null
  }
  keyCount(): number {
    return this.state?.keys.size ?? 0
  }
  getEncryptedKey(key: Uint8Array): SealedStreamKey | null {
    return this.state?.keys.get(bytesToHex(key)) ?? null
  }
  getGroupPublicKey(): Uint8Array | null {
    return this.state?.groupPublicKey ?? null
  }
  getStreamDerivationPath(): readonly number[] {
    return this.state?.derivationPath ?? []
  }

  private permissionsOf(key: Uint8Array): number {
    return this.state?.permissions.get(bytesToHex(key)) ?? 0
  }
}

/**
 * Reads a stream and refuses it when any block could not have been written. The service that keeps
 * the streams is not trusted. `root` is the root stream's first block.
 */
export function resolveCommandStream(
  blocks: readonly CommandBlock[],
  root: CommandBlock | undefined,
): ResolvedCommandStream {
  const [first] = blocks
  if (!first) return new ResolvedCommandStream(null)
  const state = openStream(first, root)
  let parent = first.parent
  for (const block of blocks) {
    checkBlock(block, parent)
    const issuer = bytesToHex(block.issuer)
    for (const command of block === first ? block.commands.slice(1) : block.commands) {
      if (state.isClosed) refuse('Something follows the end of a stream')
      const apply = rules[command.type] as (state: StreamState, issuer: string, c: Command) => void
      apply(state, issuer, command)
    }
    parent = hashCommandBlock(block)
  }
  return new ResolvedCommandStream(state)
}

function checkBlock(block: CommandBlock, parent: Uint8Array): void {
  if (block.version !== BLOCK_VERSION) refuse('A block has an unknown version')
  if (block.commands.length === 0) refuse('A block is empty')
  if (!isSame(block.parent, parent)) refuse('A block does not follow the one before it')
  if (!isSignatureValid(block)) refuse('A block is not signed by its issuer')
}

function openStream({ parent, issuer, commands }: CommandBlock, root?: CommandBlock): StreamState {
  const [command] = commands
  if (!isOpening(command)) return refuse('A stream has no beginning')
  const isRoot = command.type === CommandType.Seed
  if (isRoot && !isSame(parent, NO_PARENT)) refuse('A key ring begins with something before it')
  if (!isRoot) {
    if (root?.commands[0]?.type !== CommandType.Seed || !isSignatureValid(root)) {
      return refuse('The key ring of a stream has no beginning')
    }
    if (!isSame(parent, hashCommandBlock(root))) refuse('A stream belongs to another key ring')
    if (!isSame(issuer, root.issuer)) refuse('Only the device opens streams')
  }
  return {
    isClosed: false,
    membersData: [],
    permissions: new Map([[bytesToHex(issuer), Permissions.OWNER]]),
    keys: new Map([[bytesToHex(issuer), command]]),
    topic: isRoot ? command.topic : null,
    groupPublicKey: command.groupKey,
    derivationPath: isRoot ? [] : command.path,
  }
}

type Rule<Type extends Command['type']> = (
  state: StreamState,
  issuer: string,
  command: CommandOf<Type>,
) => void

const openAgain = () => refuse('A stream is opened twice')

/** What each command changes, after the check that its issuer may do so. */
const rules: { [Type in Command['type']]: Rule<Type> } = {
  [CommandType.Seed]: openAgain,
  [CommandType.Derive]: openAgain,

  [CommandType.AddMember](state, issuer, { name, publicKey, permissions }) {
    const own = state.permissions.get(issuer) ?? 0
    const id = bytesToHex(publicKey)
    if (!(own & Permissions.ADD_MEMBER)) refuse('Who adds a member may not add members')
    if (permissions & ~own) refuse('Who adds a member gives more rights than he has')
    if (state.permissions.has(id)) refuse('A member is added twice')
    state.permissions.set(id, permissions)
    state.membersData.push({ id, name, permissions })
  },

  [CommandType.PublishKey](state, issuer, { recipient, ...sealedKey }) {
    const own = state.permissions.get(issuer) ?? 0
    const id = bytesToHex(recipient)
    if (!(own & Permissions.KEY_CREATOR)) refuse('Who gives the key may not give it')
    if (!state.permissions.has(id)) refuse('Somebody gets the key who is no member')
    if (state.keys.has(id)) refuse('A member gets the key twice')
    state.keys.set(id, sealedKey)
  },

  [CommandType.CloseStream](state, issuer) {
    if (state.permissions.get(issuer) !== Permissions.OWNER) refuse('Only an owner ends a stream')
    state.isClosed = true
  },
}

function refuse(reason: string): never {
  throw new InvalidTrustchain(reason)
}

function isSame(a: Uint8Array, b: Uint8Array): boolean {
  return bytesToHex(a) === bytesToHex(b)
}
