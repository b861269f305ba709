import { bytesToHex } from '@noble/hashes/utils.js'
import { hashCommandBlock } from '#packages/wallet-sync/key-ring-protocol/command-block.ts'
import { toIndexArray } from '#packages/wallet-sync/key-ring-protocol/derivation-path.ts'
import { InvalidTrustchain } from '#packages/wallet-sync/key-ring-protocol/invalid-trustchain.ts'
import type { StreamTree } from '#packages/wallet-sync/key-ring-protocol/stream-tree.ts'
import type { Trustchain } from '../trustchain.ts'

/** How far an application's stream had come. */
export type Sighting = Pick<Trustchain, 'applicationPath' | 'lastBlock'>

/** The newest state that the service has shown of each key ring: it may not show less later on. */
export class SeenStreams {
  private readonly newest = new Map<string, Sighting>()

  get(rootId: string): Sighting | undefined {
    return this.newest.get(rootId)
  }

  /** What the installation kept from before its start. */
  recall({ rootId, applicationPath, lastBlock }: Trustchain): void {
    const known = this.newest.get(rootId)
    if (known && streamNumber(known) >= streamNumber({ applicationPath })) return
    this.newest.set(rootId, { applicationPath, lastBlock })
  }

  record(rootId: string, tree: StreamTree, applicationPath: string): Sighting {
    const lastHash = tree.getChild(applicationPath)?.lastHash
    const sighting = { applicationPath, lastBlock: lastHash ? bytesToHex(lastHash) : undefined }
    // Answers overtake each other: an older one takes nothing back.
    if (lastHash && isStillThere(tree, this.newest.get(rootId))) this.newest.set(rootId, sighting)
    return sighting
  }
}

/** `seen` is what was known when the service was asked. */
export function checkProgress(tree: StreamTree, seen: Sighting | undefined): void {
  if (isStillThere(tree, seen)) return
  throw new InvalidTrustchain('The service shows an older state of the key ring than before')
}

function isStillThere(tree: StreamTree, seen: Sighting | undefined): boolean {
  if (!seen) return true
  const stream = tree.getChild(seen.applicationPath)
  if (!stream || !seen.lastBlock) return stream !== null
  return stream.blocks.some(block => bytesToHex(hashCommandBlock(block)) === seen.lastBlock)
}

function streamNumber({ applicationPath }: Sighting): number {
  return toIndexArray(applicationPath).at(-1) ?? 0
}
