import {
  type MemoryRequest,
  type MemoryService,
  Refusal,
} from '#packages/wallet-sync/key-ring-sdk/testing/memory-services.ts'

export type StoredPayload = { version: number; payload: string }

/** Keeps one payload for each key ring, for tests. */
export class MemoryCloudService {
  readonly host = 'cloud.test'
  readonly stored = new Map<string, StoredPayload>()
  private readonly isClosed: (rootId: string, path: string) => boolean

  constructor(isClosed: (rootId: string, path: string) => boolean = () => false) {
    this.isClosed = isClosed
  }

  handle: MemoryService = ({ method, path, query, body }: MemoryRequest) => {
    const id = query.get('id') ?? ''
    const slot = `${id} ${path}`
    const version = Number(query.get('version'))
    const stored = this.stored.get(slot)
    if (method === 'DELETE') return void this.stored.delete(slot)
    if (method === 'GET') {
      if (!stored) return { status: 'no-data' }
      return stored.version === version
        ? { status: 'up-to-date' }
        : { status: 'out-of-sync', ...stored }
    }
    if (this.isClosed(id, query.get('path') ?? '')) throw new Refusal('path does not match')
    if (stored && version !== stored.version + 1) return { status: 'out-of-sync' }
    this.stored.set(slot, { version, payload: body.payload })
    return { status: 'updated' }
  }
}
