// @vitest-environment jsdom
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount, makeTestOperation } from '#core/accounts/account-fixtures.ts'
import { toAccountRaw } from '#core/accounts/account-raw.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Account } from '#core/model/account.ts'
import type { FamilyBridge } from '#core/model/account-bridge.ts'
import type { CoinModuleDescriptor, CoinSetup } from '#core/model/coin-module-descriptor.ts'
import { ENCRYPTED_KEYS } from '#main/database/database-keys.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import type { StoredAccountEntry } from './accounts/stored-account.ts'

// Each test loads the page anew, as a start does.

beforeEach(() => void vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] }))
afterEach(() => vi.useRealTimers())

const bitcoin = getCryptoCurrencyById('bitcoin')
const savings = makeTestAccount('xpub1', { currency: bitcoin })
const holidays = makeTestAccount('xpub2', { currency: bitcoin, index: 1 })

async function toEntry(account: Account): Promise<StoredAccountEntry> {
  return JSON.parse(JSON.stringify({ data: await toAccountRaw(account), version: 3 }))
}

let loadBridge = async () => {}
const bitcoinModule: CoinModuleDescriptor = {
  family: 'bitcoin',
  currencyIds: ['bitcoin'],
  loadTransaction: () => Promise.reject(new Error('not needed')),
  loadSetup: async () => {
    await loadBridge()
    const accountBridge = {} as FamilyBridge
    return { accountBridge, currencyBridge: {}, resolver: undefined } as unknown as CoinSetup
  },
}

async function loadPage() {
  vi.resetModules()
  const { registerCoinModules } = await import('#core/coin-modules/coin-module-registry.ts')
  registerCoinModules([bitcoinModule])
  const { createStore } = await import('#renderer/shell/store/create-store.ts')
  return {
    store: createStore(),
    ...(await import('#core/wallet-state/account-names.ts')),
    ...(await import('#core/wallet-state/synced-data.ts')),
    ...(await import('#packages/contacts/entity-contact/contacts.slice.ts')),
    ...(await import('#renderer/shell/store/accounts/accounts.slice.ts')),
    ...(await import('./accounts/account-actions.ts')),
    ...(await import('#renderer/screens/platform/manifests/discover.slice.ts')),
    ...(await import('#renderer/shell/store/application.slice.ts')),
    ...(await import('#renderer/shell/store/settings/settings.slice.ts')),
    ...(await import('./database.ts')),
    ...(await import('./key-writer.ts')),
    ...(await import('./resets.ts')),
    ...(await import('./restore-store.ts')),
  }
}

it('writes the last value of a burst, a second later or before the page ends', async () => {
  const setKey = vi.fn()
  startFakeMainProcess({ setKey })
  const page = await loadPage()
  page.setKey('app', 'wallet', 1)
  await vi.advanceTimersByTimeAsync(300)
  page.setKey('app', 'wallet', 2)
  await vi.advanceTimersByTimeAsync(999)
  expect(setKey).not.toHaveBeenCalled()
  await vi.advanceTimersByTimeAsync(1)
  expect(setKey.mock.calls).toEqual([['app', 'wallet', 2]])

  page.setKey('app', 'wallet', 3)
  await page.flushWrites()
  page.setKey('app', 'wallet', 4)
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(0)
  expect(setKey.mock.calls.slice(1)).toEqual([
    ['app', 'wallet', 3],
    ['app', 'wallet', 4],
  ])
})

it('sends the last changes when the window closes, though no answer comes any more', async () => {
  const sent: [keyPath: string, value: unknown][] = []
  const send = (keyPath: string, value: unknown) => {
    sent.push([keyPath, JSON.stringify(value)])
    return new Promise(() => {})
  }
  const { data } = startFakeMainProcess({
    setKey: (_, keyPath, value) => send(keyPath, value),
    setKeys: (_, [change]) => send(change?.keyPath.split('.')[0] ?? '', change?.value),
  })
  data.app = { accounts: [await toEntry(savings)] }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.restoreStore())
  await store.dispatch(page.fetchAccounts())
  store.dispatch(page.setAccountName(savings.id, 'Rent'))
  await vi.advanceTimersByTimeAsync(1000)

  sent.length = 0
  store.dispatch(page.setAccountName(savings.id, 'Holidays'))
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(0)
  // A start takes the names of "wallet", so it must not be the older one.
  expect(sent.map(([keyPath]) => keyPath)).toEqual(['wallet', 'accounts'])
  for (const [, value] of sent) expect(value).toContain('Holidays')
})

it('writes what never stops changing every ten seconds', async () => {
  const setKey = vi.fn()
  startFakeMainProcess({ setKey })
  const page = await loadPage()
  for (let step = 1; step <= 40; step++) {
    page.setKey('app', 'wallet', step)
    await vi.advanceTimersByTimeAsync(500)
  }
  expect(setKey.mock.calls).toEqual([
    ['app', 'wallet', 20],
    ['app', 'wallet', 40],
  ])
})

it('keeps new prices for the end of the page: a wallet at rest writes nothing', async () => {
  const setKey = vi.fn()
  startFakeMainProcess({ setKey })
  const page = await loadPage()
  for (let minute = 1; minute < 15; minute++) {
    page.setKey('app', 'countervalues', minute)
    await vi.advanceTimersByTimeAsync(60_000)
  }
  expect(setKey).not.toHaveBeenCalled()
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(0)
  expect(setKey.mock.calls).toEqual([['app', 'countervalues', 14]])
})

it('finds everything again after a restart', async () => {
  const { data } = startFakeMainProcess()
  data.app = { accounts: [await toEntry(savings)] }
  const before = await loadPage()
  await before.store.dispatch(before.restoreStore())
  await before.store.dispatch(before.fetchAccounts())
  // Who has accounts is not asked to set up a device first.
  expect(before.store.getState().settings.hasCompletedOnboarding).toBe(true)
  before.store.dispatch(before.setTheme('dark'))
  before.store.dispatch(before.setAccountName(savings.id, 'Rent'))
  await before.flushWrites()

  const { store, ...after } = await loadPage()
  await store.dispatch(after.restoreStore())
  await store.dispatch(after.fetchAccounts())
  expect(store.getState().settings.theme).toBe('dark')
  expect(store.getState().walletState.accountNames).toEqual({ [savings.id]: 'Rent' })
})

it('finds the address book and the keys of the sync once the password has opened them', async () => {
  let isLocked = false
  const { data } = startFakeMainProcess({
    getKey: (_, keyPath, defaultValue) =>
      isLocked && ENCRYPTED_KEYS.includes(keyPath)
        ? 'sealed'
        : ((data.app as Record<string, unknown>)?.[keyPath] ?? defaultValue),
  })
  const first = await loadPage()
  await first.store.dispatch(first.restoreStore())
  first.store.dispatch(first.addContact({ id: 'ada', name: 'Ada', addresses: [], isMe: false }))
  first.store.dispatch(first.rememberChosenAccounts('app', [savings]))
  await first.flushWrites()

  isLocked = true
  const { store, ...later } = await loadPage()
  await store.dispatch(later.restoreStore())
  store.dispatch(later.updateRecentAddresses({}))
  store.dispatch(later.rememberChosenAccounts('other', [savings]))
  await later.flushWrites()
  expect(store.getState().trustchain.memberCredentials).toBeNull()
  isLocked = false
  await store.dispatch(later.fetchAccounts())
  await later.flushWrites()
  const { contacts, discover, syncedEdits, trustchain } = store.getState()
  expect(discover).toEqual(first.store.getState().discover)
  expect(contacts.contacts.map(({ name }) => name)).toEqual(['Me', 'Ada'])
  expect(syncedEdits).toMatchObject(first.store.getState().syncedEdits)
  expect(trustchain).toEqual(first.store.getState().trustchain)
  expect(trustchain.memberCredentials).toMatchObject({ pubkey: expect.any(String) })
})

it('takes over what embedded apps kept in the browser, and deletes it there once it is stored', async () => {
  const { data } = startFakeMainProcess()
  localStorage.setItem('kova-app-storage:lender', '[["loan","42"]]')
  const first = await loadPage()
  await first.store.dispatch(first.restoreStore())
  expect(localStorage).toHaveLength(1) // a full disk may still refuse it
  await first.flushWrites()
  expect(data.app).toMatchObject({ appStorage: { lender: [['loan', '42']] } })

  const { store, ...later } = await loadPage()
  await store.dispatch(later.restoreStore())
  expect(localStorage).toHaveLength(0)
  expect(store.getState().appStores).toEqual({ lender: [['loan', '42']] })
})

it('keeps the first account as a list of one', async () => {
  const { data } = startFakeMainProcess()
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())
  store.dispatch(page.replaceAccounts([savings]))
  await page.flushWrites()
  expect(data.app).toMatchObject({ accounts: [{ data: { id: savings.id } }] })
})

it('forgets the blocks of chains that start anew, and what waits for them', async () => {
  const { data } = startFakeMainProcess()
  const pendingOperations = [makeTestOperation(savings.id, { validUntilHeight: 200 })]
  data.app = { accounts: [await toEntry({ ...savings, blockHeight: 101, pendingOperations })] }
  const { store, ...page } = await loadPage()
  const { setEnv } = await import('#core/env/env.ts')
  setEnv('CHAINS_START_ANEW', true)
  await store.dispatch(page.fetchAccounts())
  const forgotten = { id: savings.id, blockHeight: 0, pendingOperations: [] }
  expect(store.getState().accounts).toMatchObject([forgotten])
})

it('writes accounts that it cannot show back as they came, and counts them until they are there again', async () => {
  const { data } = startFakeMainProcess()
  const damaged = { data: { ...(await toEntry(savings)).data, id: 'zovirarx:1' }, version: 0 }
  const unsupported = await toEntry(makeTestAccount('0x1'))
  data.app = { accounts: [damaged, await toEntry(savings), unsupported] }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())
  expect(store.getState().accounts.map(({ id }) => id)).toEqual([savings.id])
  expect(page.withheldCountSelector(store.getState(), false)).toBe(2)
  const added = [savings, makeTestAccount('0x1')]
  expect(page.withheldCountSelector({ ...store.getState(), accounts: added }, false)).toBe(1)

  store.dispatch(page.removeAccount(savings))
  await page.flushWrites()
  expect(data.app).toEqual({ accounts: [damaged, unsupported] })
})

it('stores all accounts but the one that cannot be written, which stays as it was', async () => {
  const { data } = startFakeMainProcess()
  const before = await toEntry({ ...savings, id: savings.id.replace('js:2', 'zovirar:1') })
  data.app = { accounts: [before, await toEntry(holidays)] }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())

  const operations = [makeTestOperation(savings.id, { date: new Date(Number.NaN) })]
  const unstorable = makeTestAccount('xpub3', { currency: bitcoin, operations })
  const [first, second] = store.getState().accounts as [Account, Account]
  store.dispatch(
    page.replaceAccounts([
      { ...first, id: savings.id, operations }, // a sync has renewed its id
      unstorable,
      { ...second, blockHeight: 101 },
    ]),
  )
  await page.flushWrites()
  expect(data.app).toMatchObject({
    accounts: [before, { data: { id: holidays.id, blockHeight: 101 } }],
  })
})

it('leaves accounts of a newer version alone, and says why they are missing', async () => {
  const { data } = startFakeMainProcess()
  const newer = { ...(await toEntry(holidays)), version: 99 }
  Object.assign(newer.data, { staking: { rewards: '7' } })
  data.app = { accounts: [newer, await toEntry(savings)] }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())
  expect(store.getState().accounts.map(({ id }) => id)).toEqual([savings.id])
  expect(store.getState().application.withheldAccounts).toEqual([
    { id: holidays.id, isNewer: true },
  ])

  store.dispatch(page.updateAccount({ id: savings.id, blockHeight: 101 }))
  await page.flushWrites()
  expect(data.app).toMatchObject({ accounts: [{ data: { blockHeight: 101 } }, newer] })
})

it.each([[{ lost: 'list' }], ['text']])(
  'starts with %j in place of a list of accounts, says so and keeps it',
  async accounts => {
    const { data } = startFakeMainProcess()
    data.app = { accounts }
    const { store, ...page } = await loadPage()
    await store.dispatch(page.fetchAccounts())
    expect(store.getState().modals.MODAL_DAMAGED_DATA?.isOpened).toBe(true)

    store.dispatch(page.replaceAccounts([savings]))
    await page.flushWrites()
    expect(data.app).toMatchObject({ accounts: [{ data: { id: savings.id } }, accounts] })
  },
)

it('leaves the accounts of a locked database alone', async () => {
  const { data } = startFakeMainProcess({ hasBeenDecrypted: () => false })
  data.app = { accounts: 'sealed' }
  const { store, ...page } = await loadPage()
  await expect(store.dispatch(page.fetchAccounts())).rejects.toMatchObject({
    name: 'IncorrectPasswordError',
    message: 'app accounts seems to still be encrypted',
  })
  store.dispatch(page.replaceAccounts([savings]))
  await page.flushWrites()
  expect(data.app).toEqual({ accounts: 'sealed' })
})

it('writes only what changed in the accounts', async () => {
  const setKeys = vi.fn()
  const { data } = startFakeMainProcess({ setKeys })
  data.app = { accounts: await Promise.all([savings, holidays].map(toEntry)) }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())
  for (const blockHeight of [101, 102]) {
    store.dispatch(page.updateAccount({ id: holidays.id, blockHeight }))
    await page.flushWrites()
    const changes = setKeys.mock.lastCall?.[1]
    expect(changes).toContainEqual({ keyPath: 'accounts.1.data.blockHeight', value: blockHeight })
  }
  expect(setKeys.mock.lastCall?.[1]).toHaveLength(1)
})

it('stores an account that nobody looked at back as it came, without reading its history', async () => {
  const entries = await Promise.all([savings, holidays].map(toEntry))
  const readHistory = vi.fn(() => [])
  const unread = { enumerable: true, get: readHistory }
  Object.defineProperty(entries[0]?.data, 'operations', unread)
  await loadPage()
  const { storedAccountsCodec } = await import('./accounts/stored-accounts.ts')
  const [first, second] = (await storedAccountsCodec.get(entries)) ?? []
  if (!first || !second) throw new Error('an account is missing')

  const [account, userData] = second
  const stored = await storedAccountsCodec.set([first, [{ ...account, blockHeight: 7 }, userData]])
  expect(stored[0]).toBe(entries[0])
  expect(stored[1]).toMatchObject({ data: { id: holidays.id, blockHeight: 7 } })
  expect(readHistory).not.toHaveBeenCalled()
})

it('clears the caches on the disk before it reloads, and keeps what came meanwhile', async () => {
  let storedAtReload: unknown
  const { data } = startFakeMainProcess({
    'app:reload': () => {
      storedAtReload = structuredClone(data.app)
    },
  })
  const full = { ...savings, operations: [makeTestOperation(savings.id)] }
  data.app = { accounts: [await toEntry(full)] }
  const { store, ...page } = await loadPage()
  await store.dispatch(page.fetchAccounts())

  loadBridge = async () => {
    store.dispatch(page.replaceAccounts([...store.getState().accounts, holidays]))
  }
  await store.dispatch(page.softReset())
  expect(storedAtReload).toMatchObject({
    accounts: [{ data: { id: savings.id, operations: [] } }, { data: { id: holidays.id } }],
  })
})

it('deletes everything for good, unless that fails', async () => {
  let isFailing = true
  const { data } = startFakeMainProcess({
    resetAll: () => {
      if (isFailing) throw new Error('disk')
      data.app = undefined
    },
  })
  const page = await loadPage()
  page.setKey('app', 'accounts', [[savings, { id: savings.id, name: '', starredIds: [] }]])
  await expect(page.hardResetAndRelaunch()).rejects.toThrow('disk')
  await page.flushWrites()
  expect(data.app).toMatchObject({ accounts: [{ data: { id: savings.id } }] })

  isFailing = false
  page.setKey('app', 'accounts', [])
  await page.hardResetAndRelaunch()
  window.dispatchEvent(new Event('pagehide'))
  await vi.advanceTimersByTimeAsync(5000)
  expect(data.app).toBeUndefined()
})
