import { Observable } from 'rxjs'
import { z } from 'zod'
import { type NetworkRequest, network } from '#core/network/network.ts'
import {
  type JWT,
  SYNC_REQUEST_TIMEOUT,
} from '#packages/wallet-sync/key-ring-sdk/auth/trustchain-api.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { CloudSyncPath } from './service-format.ts'

/** After a number from the end of all numbers none could follow: nobody could store anything any more. */
const HIGHEST_VERSION = 1e12

const fetchedSchema = z.discriminatedUnion('status', [
  z.object({ status: z.literal('no-data') }),
  z.object({ status: z.literal('up-to-date') }),
  z.object({
    status: z.literal('out-of-sync'),
    version: z.number().int().positive().max(HIGHEST_VERSION),
    payload: z.string(),
  }),
])
const uploadedSchema = z.object({ status: z.string() })

export type CloudSyncApi = ReturnType<typeof cloudSyncApi>

export function cloudSyncApi(baseUrl: string) {
  type Call = Omit<NetworkRequest, 'url'>
  const call = async (jwt: JWT, slug: string, trustchain: Trustchain, request: Call = {}) => {
    const { rootId: id, applicationPath: path } = trustchain
    const { data } = await network({
      ...request,
      url: `${baseUrl}${CloudSyncPath.data}/${slug}`,
      params: { ...request.params, id, path },
      headers: { Authorization: `Bearer ${jwt.accessToken}` },
      timeout: SYNC_REQUEST_TIMEOUT,
    })
    return data
  }

  return {
    /** "updated" when the service stored it. */
    async uploadData(
      jwt: JWT,
      slug: string,
      version: number,
      payload: string,
      trustchain: Trustchain,
    ) {
      const request = { method: 'POST', params: { version }, data: { payload } }
      return uploadedSchema.parse(await call(jwt, slug, trustchain, request))
    },

    async fetchData(jwt: JWT, slug: string, version: number, trustchain: Trustchain) {
      return fetchedSchema.parse(await call(jwt, slug, trustchain, { params: { version } }))
    },

    async deleteData(jwt: JWT, slug: string, trustchain: Trustchain): Promise<void> {
      await call(jwt, slug, trustchain, { method: 'DELETE' })
    },

    /** The new version whenever somebody stored one. It ends when the connection does. */
    listenNotifications(getFreshJwt: () => Promise<JWT>, slug: string): Observable<number> {
      return new Observable(subscriber => {
        const url = `${baseUrl.replace(/^http/, 'ws')}${CloudSyncPath.notifications}/${slug}`
        const socket = new WebSocket(url)
        socket.onopen = () => {
          getFreshJwt().then(
            ({ accessToken }) => socket.send(accessToken),
            error => subscriber.error(error),
          )
        }
        socket.onmessage = ({ data }) => {
          const version = Number(data)
          if (Number.isSafeInteger(version)) subscriber.next(version)
        }
        socket.onclose = () => subscriber.complete()
        return () => socket.close()
      })
    },
  }
}
