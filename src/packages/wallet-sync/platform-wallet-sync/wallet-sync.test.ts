import { of } from 'rxjs'
import { afterEach, beforeEach, expect, it, onTestFinished, vi } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import type { CoinModuleDescriptor, CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { setNetworkConfig } from '#core/network/network.ts'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { MemoryCloudService } from '#packages/wallet-sync/cloud-sync/testing/memory-cloud-service.ts'
import {
  addAccount,
  createTestStore,
} from '#packages/wallet-sync/entity-wallet-sync/testing/test-wallet.ts'
import { importTrustchainStoreState } from '#packages/wallet-sync/key-ring-sdk/store/new-member.ts'
import { trustchainStore } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import { MemoryKeyRingApp } from '#packages/wallet-sync/key-ring-sdk/testing/memory-key-ring-app.ts'
import {
  fetchFromMemory,
  type MemoryRequest,
  type MemoryService,
  Refusal,
} from '#packages/wallet-sync/key-ring-sdk/testing/memory-services.ts'
import { MemoryTrustchainService } from '#packages/wallet-sync/key-ring-sdk/testing/memory-trustchain-service.ts'
import { getWalletSyncMemberName } from './member-name.ts'
import { findTrustchainRemedy } from './trustchain-remedy.ts'
import { WalletSync } from './wallet-sync.ts'

const device = new MemoryKeyRingApp()
let isCloudUp: boolean
/** What a service does in place of its work. */
let meddle: MemoryService
/** Fails while the chain is busy. */
let prepareCurrency: () => Promise<void>
const stops: (() => void)[] = []

registerCoinModules([
  {
    family: 'evm',
    currencyIds: ['ethereum'],
    loadSetup: async () =>
      ({ accountBridge: { sync: () => of() }, currencyBridge: {} }) as unknown as CoinSetup,
  } as Partial<CoinModuleDescriptor> as CoinModuleDescriptor,
])

beforeEach(() => {
  isCloudUp = true
  meddle = () => undefined
  prepareCurrency = async () => {}
  const trustchain = new MemoryTrustchainService()
  const cloud = new MemoryCloudService((...stream) => trustchain.isClosed(...stream))
  const services = {
    [trustchain.host]: (request: MemoryRequest) => meddle(request) ?? trustchain.handle(request),
    [cloud.host]: (request: MemoryRequest) => {
      if (!isCloudUp) throw new TypeError('no answer')
      return meddle(request) ?? cloud.handle(request)
    },
  }
  vi.stubGlobal('fetch', fetchFromMemory(services))
})
afterEach(() => {
  for (const stop of stops.splice(0)) stop()
  vi.unstubAllGlobals()
})

const isUpload = ({ method, path }: MemoryRequest) =>
  method === 'POST' && path.startsWith('/v1/data')

async function install(memberName: string) {
  const wallet = createTestStore()
  let keyRing = trustchainStore.reducer(undefined, importTrustchainStoreState(undefined))
  const store = {
    ...wallet,
    getState: () => ({ ...wallet.getState(), trustchain: keyRing }),
    dispatch: ((action: Parameters<typeof wallet.dispatch>[0]) => {
      keyRing = trustchainStore.reducer(keyRing, action)
      return wallet.dispatch(action)
    }) as typeof wallet.dispatch,
  }
  const onError = vi.fn<(error: Error) => void>()
  const sync = new WalletSync({
    store,
    memberName,
    onError,
    services: {
      trustchainApiBaseUrl: 'https://trustchain.test',
      cloudSyncApiBaseUrl: 'https://cloud.test',
    },
    isMock: false,
    withDevice: device.withDevice,
    bridgeCache: { hydrateCurrency: async () => {}, prepareCurrency: () => prepareCurrency() },
    getBlacklistedTokenIds: () => [],
    keep: async () => {},
    onModuleError(_, error) {
      throw error
    },
  })
  await sync.join('', {})
  const stop = sync.follow({ pollingInterval: 50, userIntentDebounce: 5 })
  stops.push(stop)
  const names = () => Object.values(store.getState().walletState.accountNames)
  return { store, sync, stop, onError, names, id: keyRing.memberCredentials?.pubkey ?? '' }
}

it('tries again when the user says so, also a service that has a pause', async () => {
  setNetworkConfig({ pausesServices: true, getCallsRetry: 0 })
  onTestFinished(() => setNetworkConfig({ pausesServices: false, getCallsRetry: 2 }))
  const { sync, stop } = await install('First')
  stop()
  const refresh = async () => {
    sync.refresh()
    await vi.waitFor(() => expect(sync.status.value.visualPending).toBe(false))
    return sync.status.value.walletSyncError
  }
  isCloudUp = false
  for (let i = 0; i < 5; i++) expect(await refresh()).toBeTruthy()
  isCloudUp = true
  expect(await refresh()).toBeNull()
})

it('keeps up with the others, says what fails, and hears of its removal', async () => {
  const [first, second] = [await install('First'), await install('Second')]
  first.store.dispatch(setAccountName('account', 'Rent'))
  await vi.waitFor(() => expect(second.names()).toEqual(['Rent']))

  isCloudUp = false
  await vi.waitFor(() => expect(first.sync.status.value.walletSyncError).toBeTruthy())
  first.store.dispatch(setAccountName('account', 'Holidays'))
  isCloudUp = true
  await vi.waitFor(() => expect(second.names()).toEqual(['Holidays']))
  await vi.waitFor(() => expect(first.sync.status.value.walletSyncError).toBeNull())
  expect(first.sync.status.value.visualPending).toBe(false)

  second.onError.mockClear()
  await first.sync.removeMember('', second, {}, [first.id, second.id])
  first.store.dispatch(setAccountName('account', 'Secret'))
  await vi.waitFor(() => expect(second.onError).toHaveBeenCalled())
  expect(findTrustchainRemedy(second.onError.mock.lastCall?.[0])).toBe('reset')
  expect(second.names()).toEqual(['Holidays'])
})

it('adds an account of the others once its chain answers', async () => {
  const [first, second] = [await install('First'), await install('Second')]
  prepareCurrency = async () => {
    throw new TypeError('no answer')
  }
  addAccount(first.store, '0x1')
  const { getState } = second.store
  await vi.waitFor(() => expect(getState().walletState.nonImportedAccountInfos).toHaveLength(1))
  prepareCurrency = async () => {}
  await vi.waitFor(() => expect(getState().accounts).toHaveLength(1))
  expect(getState().walletState.nonImportedAccountInfos).toEqual([])
})

it('has what the removed one pushed last, though the removal is cut short', async () => {
  const [first, second] = [await install('First'), await install('Second')]
  first.stop()
  second.store.dispatch(setAccountName('account', 'Rent'))
  const pushed = () => JSON.stringify(second.store.getState().walletState.walletSyncState)
  await vi.waitFor(() => expect(pushed()).toContain('Rent'))
  second.stop()

  const onStartRequestUserInteraction = () => {
    isCloudUp = false
  }
  const callbacks = { onStartRequestUserInteraction }
  await first.sync.removeMember('', second, callbacks, [first.id, second.id])
  isCloudUp = true
  const refusal = await second.sync.restore().catch(error => error)
  expect(findTrustchainRemedy(refusal)).toBe('reset')
  expect(first.names()).toEqual(['Rent'])
})

it('goes on without the removed one, though its stream cannot be closed', async () => {
  const [first, second, third] = [
    await install('First'),
    await install('Second'),
    await install('Third'),
  ]
  let uploads = 0
  meddle = request => {
    if (request.method === 'PUT') throw new TypeError('no answer')
    if (isUpload(request)) uploads++
  }
  await first.sync.removeMember('', second, {}, [first.id, second.id, third.id])
  first.store.dispatch(setAccountName('account', 'Secret'))
  await vi.waitFor(() => expect(third.names()).toEqual(['Secret']))
  await vi.waitFor(() => expect(second.onError).toHaveBeenCalled())
  expect(findTrustchainRemedy(second.onError.mock.lastCall?.[0])).toBe('reset')
  expect(second.names()).toEqual([])
  // Nobody writes over the others with the old key.
  expect(uploads).toBeLessThan(10)
})

it('says that a removal is not finished, and finishes it later', async () => {
  const [first, second] = [await install('First'), await install('Second')]
  let isCut = false
  meddle = ({ method }) => {
    isCut ||= method === 'PUT'
    if (isCut) throw new TypeError('no answer')
  }
  const removal = first.sync.removeMember('', second, {}, [first.id, second.id])
  await expect(removal).rejects.toMatchObject({ name: 'TrustchainRemovalUnfinished' })
  meddle = () => undefined
  await vi.waitFor(() => {
    const errors = second.onError.mock.calls.map(([error]) => findTrustchainRemedy(error))
    expect(errors).toContain('reset')
  })
})

it.each<[string, MemoryService]>([
  ['gets no answer', request => (isUpload(request) ? new Promise(() => {}) : undefined)],
  ['is never taken', request => (isUpload(request) ? { status: 'out-of-sync' } : undefined)],
])('says so when an upload %s', async (_, service) => {
  const { timeout } = AbortSignal
  const clock = vi.spyOn(AbortSignal, 'timeout').mockImplementation(() => timeout(200))
  const { store, sync } = await install('First')
  meddle = service
  store.dispatch(setAccountName('account', 'Rent'))
  await vi.waitFor(() => expect(sync.status.value.walletSyncError).toBeTruthy())
  clock.mockRestore()
})

it.each<[string, (request: MemoryRequest) => unknown]>([
  [
    'a token without rights',
    ({ path }) =>
      path.endsWith('authenticate') ? { accessToken: 'odd', permissions: {} } : undefined,
  ],
  [
    'a broken service',
    request => {
      if (isUpload(request)) throw new Refusal('No such trustchain', 503)
    },
  ],
])('stays in the key ring after one odd answer: %s', async (_, answer) => {
  const [first, second] = [await install('First'), await install('Second')]
  let isOver = false
  meddle = request => {
    if (isOver) return undefined
    const odd = () => {
      isOver = true
    }
    try {
      const result = answer(request)
      if (result) odd()
      return result
    } catch (error) {
      odd()
      throw error
    }
  }
  first.sync.trustchainSdk.invalidateJwt()
  first.store.dispatch(setAccountName('account', 'Rent'))
  await vi.waitFor(() => expect(second.names()).toEqual(['Rent']))
  expect(isOver).toBe(true)
  for (const { onError } of [first, second])
    for (const [error] of onError.mock.calls) expect(findTrustchainRemedy(error)).toBeUndefined()
})

it('opens no room for a pairing that the user has left already', async () => {
  const { sync, stop } = await install('First')
  stop()
  const open = vi.fn()
  vi.stubGlobal('WebSocket', open)
  const shown = { onQRCode() {}, onPin() {}, signal: AbortSignal.abort() }
  await expect(sync.pair(shown)).rejects.toMatchObject({ name: 'AbortError' })
  expect(open).not.toHaveBeenCalled()
})

it('does nothing beside the deletion, after which nobody is in the key ring', async () => {
  const [first, second] = [await install('First'), await install('Second')]
  first.sync.refresh()
  await Promise.all([first.sync.deleteBackup(), first.sync.restore().catch(() => {})])
  expect(first.store.getState().trustchain.trustchain).toBeNull()
  expect(first.id).not.toBe(first.store.getState().trustchain.memberCredentials?.pubkey)
  const refusal = await second.sync.restore().catch(error => error)
  expect(findTrustchainRemedy(refusal)).toBe('reset')
})

it.each([
  ['darwin', 'studio', 'Mac studio'],
  ['linux', '', 'Linux'],
  ['freebsd', '', 'freebsd'],
])('on %s with the host name "%s" it is called %s', (platform, hostname, name) => {
  expect(getWalletSyncMemberName({ platform, hostname })).toBe(name)
})
