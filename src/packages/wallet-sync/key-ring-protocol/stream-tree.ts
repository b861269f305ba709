import { HARDENED } from '#core/derivation/derivation-path.ts'
import { decodeBlocks } from './command-block.ts'
import { CommandStream, type StreamSource, type TrustchainSigner } from './command-stream.ts'
import { toIndexArray, toPathText } from './derivation-path.ts'
import { IndexedTree } from './indexed-tree.ts'
import { InvalidTrustchain } from './invalid-trustchain.ts'
import { CommandType } from './wire-format.ts'

// A key ring lets several installations share keys that no service knows. From the bytes upwards:
// 1. `fields.ts` and `command-block.ts` read and write blocks: signed lists of commands.
// 2. `command-stream.ts` appends blocks; `resolved-stream.ts` refuses those that nobody may have written,
//    and tells the members and their sealed keys.
// 3. `stream-key.ts` seals a stream's key for a member; `user-data.ts` encrypts with it.
// 4. This file holds all streams: the root, which the device begins, and those of each application.
// 5. `apdu-device.ts` signs with the device, `software-device.ts` with the key of this installation.
// There is no public standard: `wire-format.ts` has all bytes. Its keys are derived as in BIP 32:
// https://github.com/bitcoin/bips/blob/master/bip-0032.mediawiki

const APPLICATIONS = [HARDENED]

/** All streams of one key ring. Those of an application lie at `m/0'/<application>'/<n>'`. */
export class StreamTree implements StreamSource {
  private readonly tree: IndexedTree<CommandStream>

  constructor(tree: IndexedTree<CommandStream>) {
    this.tree = tree
  }

  static async createNewTree(
    signer: TrustchainSigner,
    { topic = null }: { topic?: Uint8Array | null } = {},
  ): Promise<StreamTree> {
    const root = await new CommandStream().edit().seed(topic).issue(signer)
    return new StreamTree(new IndexedTree(root))
  }

  /** From the encoded streams by their path, as the service gives them. */
  static deserialize(streams: Readonly<Record<string, Uint8Array>>): StreamTree {
    const decoded = Object.entries(streams).map(([path, bytes]) => [path, read(bytes)] as const)
    const root = decoded.find(([path]) => path === 'm/')?.[1]
    if (root?.[0]?.commands[0]?.type !== CommandType.Seed) {
      throw new InvalidTrustchain('The key ring has no beginning')
    }
    const tree = decoded.reduce((tree, [path, blocks]) => {
      const stream = new CommandStream(blocks, path === 'm/' ? undefined : root[0])
      if ((stream.getStreamPath() || 'm/') !== path) {
        throw new InvalidTrustchain('A stream stands in the place of another')
      }
      return tree.updateChild(toIndexArray(path), stream)
    }, new IndexedTree<CommandStream>())
    return new StreamTree(tree)
  }

  getRoot(): CommandStream {
    return this.tree.getValue() ?? new CommandStream()
  }

  getChild(path: string): CommandStream | null {
    return this.tree.findChild(toIndexArray(path))?.getValue() ?? null
  }

  /** The application's newest stream; with step 1 the one to come, under a new key. */
  getApplicationRootPath(applicationId: number, step = 0): string {
    const application = [...APPLICATIONS, HARDENED + applicationId]
    const newest = Math.max(HARDENED, this.tree.findChild(application)?.getHighestIndex() ?? 0)
    return toPathText([...application, newest + step])
  }

  /** Gives a member the key of the stream at the path, which the device opens if need be. */
  share(
    path: string,
    signer: TrustchainSigner,
    member: Uint8Array,
    name: string,
    permissions: number,
  ): Promise<StreamTree> {
    const stream = this.getChild(path)
    const builder = (stream ?? new CommandStream()).edit()
    if (!stream) builder.derive(path)
    return this.replace(path, builder.addMember(name, member, permissions).issue(signer, this))
  }

  close(path: string, signer: TrustchainSigner): Promise<StreamTree> {
    const stream = this.getChild(path) ?? new CommandStream()
    return this.replace(path, stream.edit().close().issue(signer, this))
  }

  async hasAnotherOpenApplication(applicationId: number): Promise<boolean> {
    const applications = this.tree.findChild(APPLICATIONS)?.getChildren() ?? new Map()
    for (const [index, application] of applications) {
      if (index === HARDENED + applicationId) continue
      for (const node of application.getChildren().values()) {
        const stream = await node.getValue()?.resolve()
        if (stream && !stream.isClosed()) return true
      }
    }
    return false
  }

  private async replace(path: string, stream: Promise<CommandStream>): Promise<StreamTree> {
    return new StreamTree(this.tree.updateChild(toIndexArray(path), await stream))
  }
}

function read(bytes: Uint8Array) {
  try {
    return decodeBlocks(bytes)
  } catch (cause) {
    throw new InvalidTrustchain('A stream cannot be read', {}, { cause })
  }
}
