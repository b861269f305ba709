// @vitest-environment jsdom
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { createPortal } from 'react-dom'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { DeviceBlocker } from '#design/older/motion/device-blocker.ts'
import { Database } from '#main/database/database.ts'
import { AppProviders } from '#renderer/frame/root/app-providers.tsx'
import { supplyStoreToDesign } from '#renderer/frame/start/design-host.ts'
import { openAccounts } from '#renderer/frame/start/open-accounts.ts'
import { setupCore } from '#renderer/frame/start/setup-core.ts'
import { fetchAccounts } from '#renderer/shell/persistence/accounts/account-actions.ts'
import { flushWrites } from '#renderer/shell/persistence/key-writer.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { replaceAccounts } from '#renderer/shell/store/accounts/accounts.slice.ts'
import {
  isLockedSelector,
  lockApp,
  setHasPassword,
} from '#renderer/shell/store/application.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { InactivityLock } from './inactivity-lock.ts'
import { useKeepUnlocked } from './keep-unlocked.ts'

vi.mock(import('#renderer/shell/routes/route-table.ts'), async importOriginal => {
  const original = await importOriginal()
  const routes = { '/': async () => ({ default: Balance }) }
  const table = original.joinRoutes([routes])
  return { ...original, findRoute: address => table.find(({ path }) => path === address) }
})

function Balance() {
  const secret = useAppSelector(accountsSelector).map(({ freshAddress }) => freshAddress)
  return (
    <>
      {secret}
      {createPortal(secret, document.body)}
    </>
  )
}

let directory: string
let database: Database

beforeEach(() => {
  directory = mkdtempSync(join(tmpdir(), 'lock-'))
  database = new Database({ directory, passwordCost: 4 })
  startFakeMainProcess({
    getKey: (...args) => database.getKey(...args),
    setKey: (...args) => database.setKey(...args),
    hasEncryptionKey: () => database.hasEncryptionKey(),
    setEncryptionKey: (...args) => database.setEncryptionKey(...args),
    hasBeenDecrypted: () => database.hasBeenDecrypted(),
    reload: () => database.reload(),
  })
  setupCore()
})
afterEach(() => {
  cleanup()
  rmSync(directory, { recursive: true })
})

const account = makeTestAccount('r4secretAddress', { currency: getCryptoCurrencyById('ripple') })

it('shows nothing of the accounts before the right password, after a start and after a pause', async () => {
  const first = createStore()
  await first.dispatch(fetchAccounts())
  first.dispatch(replaceAccounts([account]))
  await flushWrites()
  await database.setEncryptionKey('correct horse')
  await database.lock()

  const store = createStore()
  supplyStoreToDesign(store)
  await store.dispatch(openAccounts())
  await act(async () => render(<AppProviders store={store} />))
  await enter('wrong horse')
  expect(await screen.findByText('Wrong password')).toBeTruthy()
  expect(accountsSelector(store.getState())).toEqual([])
  // The next try takes its place.
  const { selectionStart, selectionEnd } = screen.getByLabelText<HTMLInputElement>('Password')
  expect([selectionStart, selectionEnd]).toEqual([0, 'wrong horse'.length])

  await enter('correct horse')
  expect(await screen.findAllByText(/r4secretAddress/)).not.toHaveLength(0)

  await act(async () => void store.dispatch(lockApp()))
  await enter('wrong horse')
  expect(await screen.findByText('Wrong password')).toBeTruthy()
  expect(document.documentElement.outerHTML).not.toContain('r4secretAddress')
  await enter('correct horse')
  expect(await screen.findAllByText(/r4secretAddress/)).not.toHaveLength(0)
})

async function enter(password: string) {
  fireEvent.change(await screen.findByLabelText('Password'), { target: { value: password } })
  await act(async () => fireEvent.click(screen.getByText('Unlock')))
}

function LongWork() {
  useKeepUnlocked(true)
  return null
}

describe('without a key or a movement for the chosen time', () => {
  async function start() {
    vi.useFakeTimers()
    const store = createStore()
    store.dispatch(updateSettings({ autoLockTimeout: 1 }))
    render(
      <Provider store={store}>
        <InactivityLock />
      </Provider>,
    )
    const wait = (seconds: number) => act(async () => vi.advanceTimersByTime(seconds * 1000))
    const isLocked = () => isLockedSelector(store.getState())
    return { store, wait, isLocked }
  }
  afterEach(() => {
    vi.useRealTimers()
    vi.unstubAllGlobals()
  })

  it('locks if there is a password', async () => {
    const { store, wait, isLocked } = await start()
    await wait(120)
    expect(isLocked()).toBe(false)
    await act(async () => void store.dispatch(setHasPassword(true)))
    await wait(59)
    fireEvent.mouseOver(window)
    await wait(59)
    expect(isLocked()).toBe(false)
    await wait(2)
    expect(isLocked()).toBe(true)
  })

  it('waits while somebody types in an embedded app, whose keys stay there', async () => {
    const { store, wait, isLocked } = await start()
    await act(async () => void store.dispatch(setHasPassword(true)))
    const activation = { isActive: true }
    vi.stubGlobal('navigator', { userActivation: activation })
    const app = document.body.appendChild(document.createElement('iframe'))
    app.focus()
    await wait(90)
    expect(isLocked()).toBe(false)
    activation.isActive = false
    await wait(61)
    expect(isLocked()).toBe(true)
    app.remove()
  })

  it.each([
    ['has a question on the device', DeviceBlocker],
    ['has something done there', LongWork],
  ])('waits for an hour at most while somebody %s', async (_what, Work) => {
    const { store, wait, isLocked } = await start()
    await act(async () => void store.dispatch(setHasPassword(true)))
    const work = render(<Work />)
    await wait(59 * 60)
    expect(isLocked()).toBe(false)
    await wait(2 * 60)
    expect(isLocked()).toBe(true)
    work.unmount()
  })

  it('begins to count when the device is done', async () => {
    const { store, wait, isLocked } = await start()
    await act(async () => void store.dispatch(setHasPassword(true)))
    const work = render(<DeviceBlocker />)
    await wait(90)
    work.unmount()
    await wait(50)
    expect(isLocked()).toBe(false)
    await wait(11)
    expect(isLocked()).toBe(true)
  })

  it('locks in time although the clock was set back', async () => {
    const { store, wait, isLocked } = await start()
    await act(async () => void store.dispatch(setHasPassword(true)))
    vi.setSystemTime(Date.now() - 2 * 3_600_000)
    await wait(61)
    expect(isLocked()).toBe(true)
  })

  it('locks after a sleep, although a movement ended it', async () => {
    const { store, isLocked } = await start()
    await act(async () => void store.dispatch(setHasPassword(true)))
    vi.setSystemTime(Date.now() + 3_600_000)
    act(() => void fireEvent.mouseOver(window))
    expect(isLocked()).toBe(true)
  })
})
