import { lastValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, it, vi } from 'vitest'
import { resolveAppRequest } from '#device/connect-app/app-request.ts'
import { connectAppWithDmk } from '#device/connect-app/connect-app.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import {
  CloudSyncSDK,
  type CloudSyncUpdateEvent,
} from '#packages/wallet-sync/cloud-sync/cloud-sync-sdk.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'

let sandbox: SandboxWithKit
beforeAll(async () => {
  sandbox = await startSandboxWithKit()
  sandbox.device.configure({ answers: { answer: 'approve', after: 0 } })
  const request = resolveAppRequest({ appName: 'Taliso Sync' })
  await lastValueFrom(connectAppWithDmk()({ deviceId: '', request }))
})
afterAll(() => sandbox.stop())

function install(name: string) {
  const { TRUSTCHAIN_API_PROD = '', CLOUD_SYNC_API_PROD = '' } = sandbox.settings
  const context = { applicationId: 16, name, apiBaseUrl: TRUSTCHAIN_API_PROD }
  const sdk = createTrustchainSDK(false, context, withDevice)
  const credentials = createMemberCredentials()
  const events: CloudSyncUpdateEvent[] = []
  const cloud = new CloudSyncSDK({
    apiBaseUrl: CLOUD_SYNC_API_PROD,
    slug: 'kova',
    trustchainSdk: sdk,
    getCurrentVersion: () => events.map(event => ('version' in event ? event.version : 0)).at(-1),
    saveNewUpdate: async event => void events.push(event),
  })
  return {
    id: credentials.pubkey,
    sdk,
    credentials,
    cloud,
    join: async () => (await sdk.getOrCreateTrustchain('', credentials)).trustchain,
    push: (trustchain: Trustchain, data: object) => cloud.push(trustchain, credentials, data),
    pull: async (trustchain: Trustchain) => {
      await cloud.pull(trustchain, credentials)
      return events.at(-1)
    },
    /** As whoever keeps a token and calls the service without the SDK. */
    keepToken: async (trustchain: Trustchain) => {
      const { accessToken } = await sdk.withAuth(trustchain, credentials, async jwt => jwt)
      const headers = { Authorization: `Bearer ${accessToken}` }
      const { rootId: id, applicationPath: path } = trustchain
      const query = new URLSearchParams({ id, path, version: '9' })
      return async (method: string) => {
        const body = method === 'POST' ? JSON.stringify({ payload: 'AAAA' }) : undefined
        const url = `${CLOUD_SYNC_API_PROD}/v1/data/kova?${query}`
        return (await fetch(url, { method, headers, body })).json()
      }
    },
  }
}

it('shares data between installations, and nothing new with one that was removed', async () => {
  const [first, second, lost] = [install('First'), install('Second'), install('Lost')]
  const created = await first.join()
  await first.push(created, { accounts: 1 })
  const joined = await second.join()
  expect(await second.pull(joined)).toMatchObject({ data: { accounts: 1 }, version: 1 })
  await second.push(joined, { accounts: 2 })
  // The first has not seen the second version: what it pushes now must not replace it.
  await first.push(created, { accounts: 3 })
  expect(await first.pull(created)).toMatchObject({ data: { accounts: 2 }, version: 2 })
  const losts = await lost.join()

  const oldToken = await first.keepToken(created)
  const lostToken = await lost.keepToken(losts)
  const members = await first.sdk.getMembers(created, first.credentials)
  expect(members.map(({ name }) => name)).toEqual(['First', 'Second', 'Lost'])
  const listed = members.map(({ id }) => id)
  const { sdk, credentials } = first
  const rotated = await sdk.removeMember('', created, credentials, lost, undefined, listed)

  // With the old token one may still take the data over to the new key.
  expect(await oldToken('GET')).toMatchObject({ status: 'out-of-sync', version: 2 })
  expect(await oldToken('POST')).toEqual({ message: 'path does not match' })
  await oldToken('DELETE')
  await first.push(rotated, { accounts: 4 })

  const restored = await second.sdk.restoreTrustchain(joined, second.credentials)
  expect(await second.pull(restored)).toMatchObject({ data: { accounts: 4 } })
  for (const method of ['GET', 'POST', 'DELETE']) {
    expect(await lostToken(method)).toEqual({ message: 'JWT contains no permission' })
  }
  await expect(lost.pull(losts)).rejects.toMatchObject({ name: 'TrustchainNotAllowed' })
  // One who slept through it learns of it when his token is renewed.
  const clock = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 11 * 60_000)
  await expect(lost.pull(losts)).rejects.toMatchObject({ name: 'TrustchainEjected' })
  clock.mockRestore()
  expect(await second.pull(restored)).toMatchObject({ data: { accounts: 4 } })
})

it('tells of new data, renews old tokens and forgets what is deleted', async () => {
  const [first, second] = [install('First'), install('Second')]
  const [trustchain, seconds] = [await first.join(), await second.join()]
  const heard: number[] = []
  const news = second.cloud.listenNotifications(seconds, second.credentials)
  const listening = news.subscribe(version => heard.push(version))
  const { version = 0 } = { version: 0, ...(await first.pull(trustchain)) }
  await vi.waitFor(async () => {
    await first.push(trustchain, { accounts: heard.length })
    expect(heard.length).toBeGreaterThan(0)
  })
  expect(heard[0]).toBeGreaterThan(version)
  listening.unsubscribe()

  const token = await first.keepToken(trustchain)
  const later = Date.now() + 3_600_000
  const clock = vi.spyOn(Date, 'now').mockReturnValue(later)
  expect(await token('GET')).toMatchObject({ message: expect.stringContaining('JWT is expired') })
  expect(await second.pull(seconds)).toMatchObject({ type: 'new-data' })
  clock.mockRestore()

  await first.sdk.destroyTrustchain(trustchain, first.credentials)
  const restored = second.sdk.restoreTrustchain(seconds, second.credentials)
  await expect(restored).rejects.toThrow('No such trustchain')
  const anew = await first.join()
  expect(anew.rootId).not.toBe(trustchain.rootId)
  const third = install('Third')
  expect(await third.pull(await third.join())).toBeUndefined()
})
