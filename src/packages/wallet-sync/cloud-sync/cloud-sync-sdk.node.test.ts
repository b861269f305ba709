import { createDecipheriv } from 'node:crypto'
import { once } from 'node:events'
import type { AddressInfo } from 'node:net'
import { inflateSync } from 'node:zlib'
import { firstValueFrom, toArray } from 'rxjs'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { WebSocket, WebSocketServer } from 'ws'
import { HWDeviceProvider } from '#packages/wallet-sync/key-ring-sdk/auth/hw-device-provider.ts'
import { TrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import { MemoryKeyRingApp } from '#packages/wallet-sync/key-ring-sdk/testing/memory-key-ring-app.ts'
import { fetchFromMemory } from '#packages/wallet-sync/key-ring-sdk/testing/memory-services.ts'
import { MemoryTrustchainService } from '#packages/wallet-sync/key-ring-sdk/testing/memory-trustchain-service.ts'
import { cloudSyncApi } from './cloud-sync-api.ts'
import { CloudSyncSDK, type CloudSyncUpdateEvent } from './cloud-sync-sdk.ts'
import { MemoryCloudService } from './testing/memory-cloud-service.ts'

let cloud: MemoryCloudService
const memberCredentials = createMemberCredentials()

beforeEach(() => {
  cloud = new MemoryCloudService()
})
afterEach(() => vi.unstubAllGlobals())

async function setUp() {
  const service = new MemoryTrustchainService()
  vi.stubGlobal(
    'fetch',
    fetchFromMemory({
      [service.host]: service.handle,
      [cloud.host]: request => cloud.handle(request),
    }),
  )
  const apiBaseUrl = `https://${service.host}`
  const provider = new HWDeviceProvider(apiBaseUrl, new MemoryKeyRingApp().withDevice)
  const trustchainSdk = new TrustchainSDK({ applicationId: 16, name: 'A', apiBaseUrl }, provider)
  const { trustchain } = await trustchainSdk.getOrCreateTrustchain('', memberCredentials)
  const install = () => {
    const events: CloudSyncUpdateEvent[] = []
    let version = 0
    const sdk = new CloudSyncSDK({
      apiBaseUrl: `https://${cloud.host}`,
      slug: 'kova',
      trustchainSdk,
      getCurrentVersion: () => version,
      async saveNewUpdate(event) {
        events.push(event)
        version = event.type === 'deleted-data' ? 0 : event.version
      },
    })
    return {
      sdk,
      events,
      pull: () => sdk.pull(trustchain, memberCredentials),
      push: (data: object) => sdk.push(trustchain, memberCredentials, data),
      destroy: () => sdk.destroy(trustchain, memberCredentials),
    }
  }
  return { trustchain, install }
}

it('carries an object to another installation, and its deletion too', async () => {
  const { install, trustchain } = await setUp()
  const [first, second] = [install(), install()]
  const data = { accounts: { a: { value: 'ä€' } } }
  await first.pull()
  await first.push(data)
  await second.pull()
  await second.push({ more: 1 })
  await first.push({ late: true }) // the second was faster
  expect(first.events).toEqual([{ type: 'pushed-data', version: 1, data }])
  expect(second.events).toEqual([
    { type: 'new-data', version: 1, data },
    { type: 'pushed-data', version: 2, data: { more: 1 } },
  ])

  const [stored] = [...cloud.stored.values()]
  const sealed = Buffer.from(stored?.payload ?? '', 'base64')
  const key = Buffer.from(trustchain.walletSyncEncryptionKey, 'hex')
  const cipher = createDecipheriv('aes-256-gcm', key, sealed.subarray(1, 13))
  cipher.setAuthTag(sealed.subarray(-16))
  const packed = Buffer.concat([cipher.update(sealed.subarray(13, -16)), cipher.final()])
  expect(inflateSync(packed).toString()).toBe('{"more":1}')

  await first.destroy()
  await expect(second.pull()).rejects.toMatchObject({ name: 'CloudSyncDataDeleted' })
  expect(second.events.at(-1)).toEqual({ type: 'deleted-data' })
})

it('refuses what is no object, and a second operation at the same time', async () => {
  const { install, trustchain } = await setUp()
  const { sdk, push, pull, events } = install()
  await expect(push([])).rejects.toThrow('CloudSyncSDK push: payload must be an object')
  expect(cloud.stored.size).toBe(0)

  const pushing = push({})
  await expect(pull()).rejects.toThrow('CloudSyncSDK locked (push)')
  await pushing
  const [slot] = cloud.stored.keys()
  const foreign = { version: 7, payload: await sdk.cipher.encrypt(trustchain, [1]) }
  cloud.stored.set(slot as string, foreign)
  await expect(pull()).rejects.toMatchObject({ name: 'CloudSyncInvalidPayload', version: 7 })
  const otherKey = { ...trustchain, walletSyncEncryptionKey: '11'.repeat(32) }
  cloud.stored.set(slot as string, {
    version: 8,
    payload: await sdk.cipher.encrypt(otherKey, {}),
  })
  await expect(pull()).rejects.toMatchObject({ name: 'CloudSyncUnreadablePayload', version: 8 })
  expect(events).toHaveLength(1)
})

it('reads the data once after each start, even under a number that it knows', async () => {
  const { install } = await setUp()
  const { sdk, pull, push, events } = install()
  await push({ a: 1 })
  await pull()
  await pull()
  expect(events.map(({ type }) => type)).toEqual(['pushed-data', 'new-data'])
  sdk.pullAllNext()
  await pull()
  expect(events).toHaveLength(3)
})

it('hears of new versions until the line ends', async () => {
  vi.stubGlobal('WebSocket', WebSocket)
  const server = new WebSocketServer({ port: 0 })
  await once(server, 'listening')
  server.on('connection', (socket, { url }) => {
    socket.once('message', token => {
      socket.send(`${url} ${token}` === '/v1/notifications/kova secret' ? '7' : '0')
      socket.close()
    })
  })
  const { port } = server.address() as AddressInfo
  const getJwt = async () => ({ accessToken: 'secret', permissions: {} })
  const versions = cloudSyncApi(`http://localhost:${port}`).listenNotifications(getJwt, 'kova')
  expect(await firstValueFrom(versions.pipe(toArray()))).toEqual([7])
  server.close()
})
