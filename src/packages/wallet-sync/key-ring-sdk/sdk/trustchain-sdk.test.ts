import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { HWDeviceProvider } from '../auth/hw-device-provider.ts'
import { createMemberCredentials } from '../store/member-credentials.ts'
import { MemoryKeyRingApp } from '../testing/memory-key-ring-app.ts'
import { fetchFromMemory } from '../testing/memory-services.ts'
import { MemoryTrustchainService } from '../testing/memory-trustchain-service.ts'
import type { Trustchain } from '../trustchain.ts'
import { type TrustchainLifecycle, TrustchainSDK } from './trustchain-sdk.ts'

let service: MemoryTrustchainService
let device: MemoryKeyRingApp
const { OWNER } = Permissions

beforeEach(() => {
  service = new MemoryTrustchainService()
  device = new MemoryKeyRingApp()
  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: service.handle }))
})
afterEach(() => vi.unstubAllGlobals())

function install(name: string, lifecycle?: TrustchainLifecycle, seed = device) {
  const apiBaseUrl = `https://${service.host}`
  const provider = new HWDeviceProvider(apiBaseUrl, seed.withDevice)
  const sdk = new TrustchainSDK({ applicationId: 16, name, apiBaseUrl }, provider, lifecycle)
  const credentials = createMemberCredentials()
  const join = async () => (await sdk.getOrCreateTrustchain('', credentials)).trustchain
  return { sdk, credentials, join, id: credentials.pubkey }
}

it('makes a key ring with the device, and lets others in', async () => {
  const [first, second] = [install('First'), install('Second')]
  const interaction = vi.fn()
  const created = await first.sdk.getOrCreateTrustchain('', first.credentials, {
    onStartRequestUserInteraction: interaction,
  })
  expect(created).toMatchObject({
    type: 'created',
    trustchain: {
      applicationPath: "m/0'/16'/0'",
      walletSyncEncryptionKey: expect.stringMatching(/^[0-9a-f]{64}$/),
    },
  })
  expect(interaction).toHaveBeenCalledTimes(3) // the login, the key ring and the first member
  service.writes.length = 0
  expect(await first.sdk.getOrCreateTrustchain('', first.credentials)).toMatchObject({
    type: 'restored',
  })
  expect(service.writes).toEqual([])

  const joined = await second.sdk.getOrCreateTrustchain('', second.credentials)
  expect(joined.type).toBe('updated')
  const data = new TextEncoder().encode('accounts')
  const encrypted = await first.sdk.encryptUserData(created.trustchain, data)
  expect(await second.sdk.decryptUserData(joined.trustchain, encrypted)).toEqual(data)
  expect(await first.sdk.getMembers(created.trustchain, first.credentials)).toEqual([
    { id: first.id, name: 'First', permissions: OWNER },
    { id: second.id, name: 'Second', permissions: OWNER },
  ])
})

it('changes the key when a member goes', async () => {
  const afterRotation = vi.fn(async (_: Trustchain) => {
    expect(service.isClosed(trustchain.rootId, trustchain.applicationPath)).toBe(true)
  })
  const first = install('First', { onTrustchainRotation: async () => afterRotation })
  const [second, lost] = [install('Second'), install('Lost')]
  const trustchain = await first.join()
  const seconds = await second.join()
  const losts = await lost.join()
  const remove = (id: string, listed: string[]) =>
    first.sdk.removeMember('', trustchain, first.credentials, { id }, undefined, listed)

  await expect(remove(first.id, [])).rejects.toThrow('current member')
  await expect(remove('00', [])).rejects.toThrow('member not found')
  // A thief with a stolen key adds another one before the first is removed.
  await expect(remove(lost.id, [first.id, lost.id])).rejects.toThrow('The list has changed')

  service.writes.length = 0
  const rotated = await remove(lost.id, [first.id, second.id, lost.id])
  expect(service.writes).toEqual(['POST derivation', 'PUT commands'])
  expect(rotated.applicationPath).toBe("m/0'/16'/1'")
  expect(afterRotation).toHaveBeenCalledWith(rotated)

  await expect(
    second.sdk.withAuth(seconds, second.credentials, async () => {}, 'refresh'),
  ).rejects.toMatchObject({
    name: 'TrustchainOutdated',
    message: "expected m/0'/16'/0', got: m/0'/16'/1'",
  })
  const restored = await second.sdk.restoreTrustchain(seconds, second.credentials)
  expect(restored.walletSyncEncryptionKey).toBe(rotated.walletSyncEncryptionKey)
  lost.sdk.invalidateJwt()
  await expect(lost.sdk.restoreTrustchain(losts, lost.credentials)).rejects.toMatchObject({
    name: 'TrustchainEjected',
  })
})

it('ends a rotation that was cut short', async () => {
  const [first, lost] = [install('First'), install('Lost')]
  const trustchain = await first.join()
  await lost.join()
  const { handle } = service
  service.handle = request => {
    if (request.path.endsWith('commands')) throw new TypeError('the line is dead')
    return handle(request)
  }
  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: request => service.handle(request) }))
  const listed = [first.id, lost.id]
  const removal = first.sdk.removeMember('', trustchain, first.credentials, lost, undefined, listed)
  await expect(removal).rejects.toThrow()
  expect(service.isClosed(trustchain.rootId, "m/0'/16'/0'")).toBe(false)
  service.handle = handle
  const restored = await first.sdk.restoreTrustchain(trustchain, first.credentials)
  expect(restored.applicationPath).toBe("m/0'/16'/1'")
  expect(service.isClosed(trustchain.rootId, "m/0'/16'/0'")).toBe(true)
})

it('keeps nobody in whom an unfinished removal had left in an earlier stream', async () => {
  const [first, second, third] = [install('First'), install('Second'), install('Third')]
  const trustchain = await first.join()
  await second.join()
  const thirds = await third.join()
  const listed = [first.id, second.id, third.id]
  const { handle } = service
  const cut: typeof handle = request => {
    if (request.method === 'PUT') throw new TypeError('the line is dead')
    return handle(request)
  }
  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: cut }))
  const removal = first.sdk.removeMember(
    '',
    trustchain,
    first.credentials,
    third,
    undefined,
    listed,
  )
  await expect(removal).rejects.toThrow()

  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: handle }))
  await third.sdk.removeMember('', thirds, third.credentials, first, undefined, listed)
  await expect(first.sdk.auth(trustchain, first.credentials)).rejects.toMatchObject({
    name: 'TrustchainEjected',
  })
})

it('leaves the key ring it has only for a certain no', async () => {
  const { sdk, credentials, join } = install('First')
  const current = await join()
  const enter = (seed = device) => {
    const other = install('First', undefined, seed)
    return other.sdk.getOrCreateTrustchain('', credentials, undefined, undefined, current)
  }
  await expect(enter()).rejects.toMatchObject({ name: 'TrustchainAlreadyInitialized' })
  const otherSeed = new MemoryKeyRingApp()
  await expect(enter(otherSeed)).rejects.toMatchObject({
    name: 'TrustchainAlreadyInitializedWithOtherSeed',
  })

  const { handle } = service
  const failing = vi.fn((request: Parameters<typeof handle>[0]) => {
    if (request.path.endsWith(current.rootId)) throw new TypeError('the service is down')
    return handle(request)
  })
  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: failing }))
  service.writes.length = 0
  await expect(enter(otherSeed)).rejects.toMatchObject({ name: 'NetworkDown' })
  expect(service.writes).toEqual([])

  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: handle }))
  expect(await sdk.destroyApplication(current, credentials)).toEqual({ trustchainDestroyed: true })
  expect((await enter(otherSeed)).type).toBe('created')
})

it('notices when the service shows less, or something else', async () => {
  const [first, second] = [install('First'), install('Second')]
  const alone = await first.join()
  const streams = service.trustchains.get(alone.rootId)
  const before = new Map([...(streams ?? [])].map(([path, blocks]) => [path, [...blocks]]))
  await second.join()
  const seen = await first.sdk.restoreTrustchain(alone, first.credentials)

  service.trustchains.set(alone.rootId, before)
  const older = { name: 'InvalidTrustchain', message: expect.stringContaining('older state') }
  await expect(first.sdk.getMembers(alone, first.credentials)).rejects.toMatchObject(older)
  const restarted = install('First').sdk
  await expect(restarted.restoreTrustchain(seen, first.credentials)).rejects.toMatchObject(older)

  // Somebody with a device of his own put this member into his key ring.
  const thief = install('Thief', undefined, new MemoryKeyRingApp())
  const other = await thief.join()
  const member = { id: first.id, name: 'First', permissions: OWNER }
  await thief.sdk.addMember(other, thief.credentials, member)
  const foreign = service.trustchains.get(other.rootId) as typeof before
  service.trustchains.set(alone.rootId, foreign)
  await expect(restarted.restoreTrustchain(alone, first.credentials)).rejects.toThrow('another key')

  // The device's answer to "which key ring is yours?" goes through the service, too.
  const { handle } = service
  const thiefsToken = await thief.sdk.withAuth(
    other,
    thief.credentials,
    async jwt => jwt.accessToken,
  )
  const lying: typeof handle = request => {
    if (request.path.endsWith('trustchains')) return { [other.rootId]: { 'm/': {} } }
    return handle(
      request.path.endsWith(other.rootId) ? { ...request, token: thiefsToken } : request,
    )
  }
  vi.stubGlobal('fetch', fetchFromMemory({ [service.host]: lying }))
  const fresh = install('First').sdk.getOrCreateTrustchain('', first.credentials)
  await expect(fresh).rejects.toThrow('the key ring of another device')
})

it('tells a refusal on the device from other failures', async () => {
  const { sdk, credentials } = install('First')
  for (const [status, name] of [
    [0x5501, 'UserRefusedOnDevice'],
    [0x6985, 'UserRefusedOnDevice'],
    [0xb007, 'TrustchainNotAllowed'],
    [0x6d00, 'TransportStatusError'],
  ] as const) {
    device.refusal = status
    const onEndRequestUserInteraction = vi.fn()
    await expect(
      sdk.getOrCreateTrustchain('', credentials, { onEndRequestUserInteraction }),
    ).rejects.toMatchObject({ name })
    expect(onEndRequestUserInteraction).toHaveBeenCalledOnce()
  }
})
