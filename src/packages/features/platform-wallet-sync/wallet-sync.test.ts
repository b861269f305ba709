import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { setAccountName } from '#core/wallet-state/account-names.ts'
import { createTestStore } from '#packages/domain/entity-wallet-sync/testing/test-wallet.ts'
import { importTrustchainStoreState } from '#packages/key-ring-sdk/store/new-member.ts'
import { trustchainStore } from '#packages/key-ring-sdk/store/trustchain.slice.ts'
import { MemoryKeyRingApp } from '#packages/key-ring-sdk/testing/memory-key-ring-app.ts'
import { fetchFromMemory } from '#packages/key-ring-sdk/testing/memory-services.ts'
import { MemoryTrustchainService } from '#packages/key-ring-sdk/testing/memory-trustchain-service.ts'
import { MemoryCloudService } from '#packages/shared/cloud-sync/testing/memory-cloud-service.ts'
import { getWalletSyncMemberName } from './member-name.ts'
import { findTrustchainRemedy } from './trustchain-remedy.ts'
import { WalletSync } from './wallet-sync.ts'

const device = new MemoryKeyRingApp()
let isCloudUp: boolean
const stops: (() => void)[] = []

beforeEach(() => {
  isCloudUp = true
  const trustchain = new MemoryTrustchainService()
  const cloud = new MemoryCloudService((...stream) => trustchain.isClosed(...stream))
  const services = {
    [trustchain.host]: trustchain.handle,
    [cloud.host]: (request: Parameters<typeof cloud.handle>[0]) => {
      if (!isCloudUp) throw new TypeError('no answer')
      return cloud.handle(request)
    },
  }
  vi.stubGlobal('fetch', fetchFromMemory(services))
})
afterEach(() => {
  for (const stop of stops.splice(0)) stop()
  vi.unstubAllGlobals()
})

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
    bridgeCache: { hydrateCurrency: async () => {}, prepareCurrency: async () => {} },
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
  const removal = first.sync.removeMember('', second, callbacks, [first.id, second.id])
  await expect(removal).rejects.toThrow()
  isCloudUp = true
  await first.sync.restore()
  const refusal = await second.sync.restore().catch(error => error)
  expect(findTrustchainRemedy(refusal)).toBe('reset')
  expect(first.names()).toEqual(['Rent'])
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
