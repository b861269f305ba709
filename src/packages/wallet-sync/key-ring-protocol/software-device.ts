import {
  type Command,
  type CommandBlock,
  type CommandOf,
  hashCommandBlock,
} from './command-block.ts'
import { CommandStream, type StreamSource, type TrustchainSigner } from './command-stream.ts'
import { toPathText } from './derivation-path.ts'
import { type KeyPair, sign } from './signatures.ts'
import {
  deriveStreamKey,
  getGroupKey,
  makeStreamKey,
  openStreamKey,
  sealStreamKey,
} from './stream-key.ts'
import { CommandType } from './wire-format.ts'

/** Signs with a key pair of this program. */
export class SoftwareDevice implements TrustchainSigner {
  private readonly keyPair: KeyPair

  constructor(keyPair: KeyPair) {
    this.keyPair = keyPair
  }

  async sign(chain: readonly CommandBlock[]): Promise<CommandBlock> {
    const block = chain.at(-1)
    if (!block) throw new Error('There is no block to sign')
    const commands: Command[] = []
    const [opening] = block.commands
    let streamKey: Uint8Array | undefined
    if (opening?.type === CommandType.Seed) streamKey = makeStreamKey()
    else if (opening?.type === CommandType.Derive) streamKey = await this.derive(chain, opening)
    for (const command of block.commands) {
      if (command.type === CommandType.PublishKey) streamKey ??= await this.readChainKey(chain)
      commands.push(streamKey ? fillInKeys(command, streamKey, this.keyPair.publicKey) : command)
    }
    const unsigned = { ...block, issuer: this.keyPair.publicKey, commands }
    return { ...unsigned, signature: sign(hashCommandBlock(unsigned), this.keyPair) }
  }

  /** The key of the stream at the path: private key and chain code. */
  async readKey(tree: StreamSource, path: readonly number[]): Promise<Uint8Array> {
    const stream = tree.getChild(toPathText(path))
    if (!stream) throw new Error('There is no such stream')
    return this.openKey(stream)
  }

  /** Only who holds the root's key can open a stream. */
  private async derive(
    [root]: readonly CommandBlock[],
    { path }: CommandOf<typeof CommandType.Derive>,
  ): Promise<Uint8Array> {
    const rootKey = await this.openKey(new CommandStream(root ? [root] : []))
    return deriveStreamKey(rootKey, path)
  }

  private readChainKey(chain: readonly CommandBlock[]): Promise<Uint8Array> {
    const signed = chain.slice(0, -1)
    const isDerived = signed[1]?.commands[0]?.type === CommandType.Derive
    return this.openKey(
      isDerived ? new CommandStream(signed.slice(1), signed[0]) : new CommandStream(signed),
    )
  }

  private async openKey(stream: CommandStream): Promise<Uint8Array> {
    const resolved = await stream.resolve()
    const sealed = resolved.getEncryptedKey(this.keyPair.publicKey)
    const groupKey = resolved.getGroupPublicKey()
    if (!sealed || !groupKey) throw new Error('This member does not have the key of the stream')
    return openStreamKey(sealed, groupKey, this.keyPair)
  }
}

/** Seals the stream's key for whom the command gives it to; who opens a stream keeps it, too. */
export function fillInKeys(command: Command, streamKey: Uint8Array, issuer: Uint8Array): Command {
  switch (command.type) {
    case CommandType.Seed:
    case CommandType.Derive:
      return { ...command, groupKey: getGroupKey(streamKey), ...sealStreamKey(streamKey, issuer) }
    case CommandType.PublishKey:
      return { ...command, ...sealStreamKey(streamKey, command.recipient) }
    default:
      return command
  }
}
