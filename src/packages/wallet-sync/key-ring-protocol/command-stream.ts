import {
  type Command,
  type CommandBlock,
  type CommandOf,
  EMPTY_BYTES,
  hashCommandBlock,
  isOpening,
  makeCommandBlock,
  NULL_ISSUER,
} from './command-block.ts'
import { toIndexArray, toPathText } from './derivation-path.ts'
import { type ResolvedCommandStream, resolveCommandStream } from './resolved-stream.ts'
import { CommandType } from './wire-format.ts'

/** The streams of one key ring, as signers see them. */
export type StreamSource = {
  getRoot(): CommandStream
  getChild(path: string): CommandStream | null
}

/** Signs the last block of a chain: it fills in issuer, signature and the key fields of commands. */
export type TrustchainSigner = {
  sign(chain: readonly CommandBlock[], tree: StreamSource | null): Promise<CommandBlock>
}

/** An append-only list of blocks. Each change gives a new stream. */
export class CommandStream {
  readonly blocks: readonly CommandBlock[]
  /** The first block of the key ring; a derived stream cannot be checked without it. */
  private readonly root: CommandBlock | undefined

  constructor(blocks: readonly CommandBlock[] = [], root?: CommandBlock) {
    this.blocks = blocks
    this.root = root
  }

  async resolve(): Promise<ResolvedCommandStream> {
    return resolveCommandStream(this.blocks, this.root)
  }

  getRootHash(): Uint8Array {
    const [first] = this.blocks
    if (!first) throw new Error('Empty CommandStream')
    return hashCommandBlock(first)
  }

  /** Null for an empty stream; the empty text for the root. */
  getStreamPath(): string | null {
    const [first] = this.blocks
    if (!first) return null
    const [command] = first.commands
    if (!isOpening(command)) throw new Error('Malformed CommandStream')
    return command.type === CommandType.Seed ? '' : toPathText(command.path)
  }

  async getStreamPublicKey(): Promise<Uint8Array> {
    const command = this.blocks[0]?.commands[0]
    if (!command) throw new Error('Empty CommandStream')
    if (!isOpening(command)) throw new Error('Malformed CommandStream')
    return command.groupKey
  }

  async push(
    block: CommandBlock,
    signer: TrustchainSigner,
    tree: StreamSource | null,
  ): Promise<CommandStream> {
    const [command] = block.commands
    if (!command) throw new Error('Attempts to create an empty block')
    const isRoot = command.type === CommandType.Seed || this.getStreamPath() === ''
    const root = isRoot ? undefined : tree?.getRoot().blocks[0]
    if (!isRoot && !root) throw new Error('Null or empty tree cannot be used to sign the new block')
    const anchored =
      root && command.type === CommandType.Derive
        ? { ...block, parent: hashCommandBlock(root) }
        : block
    const chain = [...(root ? [root] : []), ...this.blocks, anchored]
    return new CommandStream([...this.blocks, await signer.sign(chain, tree)], root)
  }

  issue(
    signer: TrustchainSigner,
    commands: readonly Command[],
    tree: StreamSource | null = null,
    parent: Uint8Array | null = null,
  ): Promise<CommandStream> {
    const block = makeCommandBlock(NULL_ISSUER, commands, EMPTY_BYTES, parent ?? this.lastHash)
    return this.push(block, signer, tree)
  }

  edit(): CommandStreamBuilder {
    return new CommandStreamBuilder(this)
  }

  get lastHash(): Uint8Array | null {
    const last = this.blocks.at(-1)
    return last ? hashCommandBlock(last) : null
  }
}

const sealedKeyToFill = {
  initializationVector: EMPTY_BYTES,
  encryptedXpriv: EMPTY_BYTES,
  ephemeralPublicKey: EMPTY_BYTES,
}

/** Gathers the commands of one new block. */
export class CommandStreamBuilder {
  private readonly stream: CommandStream
  private readonly commands: Command[] = []

  constructor(stream: CommandStream) {
    this.stream = stream
  }

  seed(topic: Uint8Array | null = null): this {
    return this.add({
      type: CommandType.Seed,
      topic,
      protocolVersion: 0,
      groupKey: new Uint8Array(33),
      initializationVector: new Uint8Array(16),
      encryptedXpriv: new Uint8Array(64),
      ephemeralPublicKey: new Uint8Array(33),
    })
  }

  derive(path: string | readonly number[]): this {
    const groupKey = EMPTY_BYTES
    return this.add({
      type: CommandType.Derive,
      path: toIndexArray(path),
      groupKey,
      ...sealedKeyToFill,
    })
  }

  /** Gives the member the stream's key, too, unless that is left for later. */
  addMember(name: string, publicKey: Uint8Array, permissions: number, publishKey = true): this {
    const member: CommandOf<typeof CommandType.AddMember> = {
      type: CommandType.AddMember,
      name,
      publicKey,
      permissions,
    }
    this.add(member)
    return publishKey ? this.publishKey(publicKey) : this
  }

  publishKey(recipient: Uint8Array): this {
    return this.add({ type: CommandType.PublishKey, recipient, ...sealedKeyToFill })
  }

  close(): this {
    return this.add({ type: CommandType.CloseStream })
  }

  issue(
    signer: TrustchainSigner,
    tree: StreamSource | null = null,
    parent: Uint8Array | null = null,
  ): Promise<CommandStream> {
    return this.stream.issue(signer, this.commands, tree, parent)
  }

  private add(command: Command): this {
    this.commands.push(command)
    return this
  }
}
