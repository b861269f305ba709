import type { WebSocket } from 'ws'
import { z } from 'zod'
import { CloudSyncPath } from '#packages/wallet-sync/cloud-sync/service-format.ts'
import { ServiceMessage } from '#packages/wallet-sync/key-ring-sdk/auth/service-format.ts'
import { failure, jsonService, type SandboxService } from '../../service.ts'
import { bearerOf, type Logins } from './logins.ts'

const upload = z.object({ payload: z.base64() })

/** Keeps the encrypted data of all key rings, which it cannot read. */
export function createCloudDataService(logins: Logins): SandboxService {
  /** By root id and slug. */
  const listeners = new Map<string, Set<WebSocket>>()
  const tell = (id: string, slug: string, version: number) => {
    for (const socket of listeners.get(`${id} ${slug}`) ?? []) socket.send(String(version))
  }
  const slot = `${CloudSyncPath.data}/:slug`

  const service = jsonService('cloud-sync', {
    [`GET ${slot}`]: ({ id = '', path = '', slug = '', version }, _, request) => {
      const stored = logins.enter(bearerOf(request), id, path).data.get(slug)
      if (!stored) return { status: 'no-data' }
      const isKnown = stored.version === Number(version)
      return isKnown ? { status: 'up-to-date' } : { status: 'out-of-sync', ...stored }
    },
    [`POST ${slot}`]: ({ id = '', path = '', slug = '', version: text }, body, request) => {
      const { data, streams } = logins.enter(bearerOf(request), id, path)
      // Its members have a new key, under which the data must be encrypted.
      if (streams.get(path)?.isClosed !== false) throw failure(403, ServiceMessage.outdated)
      const parsed = upload.safeParse(body)
      const version = Number(text)
      if (!parsed.success || !Number.isSafeInteger(version) || version < 1)
        throw failure(400, 'An upload has a payload and a version')
      const stored = data.get(slug)
      if (stored && version !== stored.version + 1) return { status: 'out-of-sync' }
      data.set(slug, { version, payload: parsed.data.payload })
      tell(id, slug, version)
      return { status: 'updated' }
    },
    [`DELETE ${slot}`]: ({ id = '', path = '', slug = '' }, _, request) => {
      logins.enter(bearerOf(request), id, path).data.delete(slug)
      tell(id, slug, 0)
      return {}
    },
  })

  return {
    ...service,
    connect: (socket, path) =>
      socket.once('message', token => {
        const key = logins.findKeyRing(String(token))
        const slug = path.slice(path.lastIndexOf('/') + 1)
        if (!key) return socket.close()
        const name = `${key} ${slug}`
        const others = listeners.get(name) ?? new Set()
        listeners.set(name, others.add(socket))
        socket.once('close', () => others.delete(socket))
      }),
  }
}
