// @vitest-environment jsdom
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { act, cleanup, configure, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { setEnv } from '#core/env/env.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { Database } from '#main/database/database.ts'
import { hasPasswordSelector, setHasPassword } from '#renderer/shell/store/application.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getModalData, isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { ModalHost } from '../modal-host.tsx'
import {
  type SignRequest,
  type SignRequestBodyProps,
  SignRequestModal,
} from './signing/sign-request-modal.tsx'

// Modals load when they open, which takes a while the first time.
const timeout = 10_000
configure({ asyncUtilTimeout: timeout })

// The test page lays nothing out.
vi.stubGlobal(
  'ResizeObserver',
  class {
    observe() {}
    disconnect() {}
  },
)

const stake = vi.hoisted(() => vi.fn())
vi.mock(import('#renderer/shell/families/family-ui-modules.ts'), async importOriginal => ({
  ...(await importOriginal()),
  getFamilyUiModule: () => ({
    accountHeaderManageActions: ({ source }) => [
      { key: 'Stake', label: 'Stake', icon: () => null, onClick: () => stake(source) },
    ],
  }),
}))

let store: AppStore
beforeEach(() => {
  store = createStore()
})
afterEach(cleanup)

async function open(action: ReturnType<typeof openModal>) {
  store.dispatch(action)
  await act(async () =>
    render(
      <Provider store={store}>
        <SceneSurroundings scheme="light">
          <ModalHost />
        </SceneSurroundings>
      </Provider>,
    ),
  )
}

describe('the password', () => {
  let directory: string
  let database: Database
  const reopened = () => new Database({ directory })

  beforeEach(() => {
    directory = mkdtempSync(join(tmpdir(), 'password-'))
    database = new Database({ directory, passwordCost: 4 })
    startFakeMainProcess({
      setEncryptionKey: (...args) => database.setEncryptionKey(...args),
      removeEncryptionKey: (...args) => database.removeEncryptionKey(...args),
      isEncryptionKeyCorrect: (...args) => database.isEncryptionKeyCorrect(...args),
    })
  })
  afterEach(() => rmSync(directory, { recursive: true }))

  async function type(fields: Record<string, string>) {
    for (const [label, value] of Object.entries(fields)) {
      fireEvent.change(await screen.findByLabelText(label), { target: { value } })
    }
  }
  const save = () => screen.getByRole<HTMLButtonElement>('button', { name: 'Save' })
  const pressEnter = () => fireEvent.submit(document.querySelector('form') as HTMLFormElement)
  const closed = () => expect.poll(() => screen.queryByRole('dialog'), { timeout }).toBeNull()

  it('is set once it was typed twice', async () => {
    await open(openModal('MODAL_PASSWORD'))
    await type({ 'New password': 'horse', 'New password again': 'house' })
    expect(screen.getByText(/The two new passwords differ/)).toBeTruthy()
    expect(save().disabled).toBe(true)
    pressEnter()
    await type({ 'New password again': 'horse' })
    expect(await database.hasEncryptionKey()).toBe(false)

    pressEnter()
    expect(hasPasswordSelector(store.getState())).toBe(false)
    await closed()
    expect(hasPasswordSelector(store.getState())).toBe(true)
    expect(await reopened().isEncryptionKeyCorrect('horse')).toBe(true)
  })

  describe('that there is', () => {
    beforeEach(async () => {
      await database.setEncryptionKey('horse')
      store.dispatch(setHasPassword(true))
    })

    it('is changed by those who know it, and never removed by an empty one', async () => {
      await open(openModal('MODAL_PASSWORD'))
      await type({ 'Current password': 'horse' })
      pressEnter()
      await type({ 'New password': 'tree', 'New password again': 'tree' })
      await type({ 'Current password': 'house' })
      fireEvent.click(save())
      pressEnter()
      expect(await screen.findByText(/^Wrong password/)).toBeTruthy()
      expect(await reopened().isEncryptionKeyCorrect('horse')).toBe(true)

      await type({ 'Current password': 'horse' })
      pressEnter()
      await closed()
      expect(await reopened().isEncryptionKeyCorrect('tree')).toBe(true)
    })

    it('is turned off, and stays when that fails', async () => {
      await open(openModal('MODAL_PASSWORD'))
      fireEvent.click(await screen.findByText('Turn off the password'))
      await screen.findByText(/^Anyone who uses this computer/)
      const remove = vi.spyOn(database, 'removeEncryptionKey')
      remove.mockRejectedValueOnce(Object.assign(new Error(), { name: 'WrongPasswordError' }))
      await type({ 'Current password': 'horse' })
      pressEnter()
      expect(await screen.findByText(/^Wrong password/)).toBeTruthy()
      expect(hasPasswordSelector(store.getState())).toBe(true)

      pressEnter()
      await closed()
      expect(hasPasswordSelector(store.getState())).toBe(false)
      expect(await reopened().hasEncryptionKey()).toBe(false)
    })
  })
})

it('connects a device for an embedded app', async () => {
  setEnv('MOCK', '1')
  const onResult = vi.fn()
  await open(openModal('MODAL_CONNECT_DEVICE', { onResult }))
  await expect
    .poll(() => onResult.mock.lastCall?.[0], { timeout })
    .toMatchObject({ appAndVersion: { name: 'OSMAR' } })
  expect(isModalOpened(store.getState(), 'MODAL_CONNECT_DEVICE')).toBe(false)
  setEnv('MOCK', '')
})

it('stakes with the family of the account', async () => {
  const account = makeTestAccount('0x1')
  await open(openModal('MODAL_START_STAKE', { account, source: 'test' }))
  await expect.poll(() => stake.mock.calls, { timeout }).toEqual([['test']])
  expect(isModalOpened(store.getState(), 'MODAL_START_STAKE')).toBe(false)
})

it('tells those who have nothing to stake how money gets there', async () => {
  const account = makeTestAccount('0x1')
  await open(openModal('MODAL_NO_FUNDS_STAKE', { account }))
  fireEvent.click(await screen.findByRole('button', { name: 'Receive' }))
  expect(isModalOpened(store.getState(), 'MODAL_NO_FUNDS_STAKE')).toBe(false)
  expect(getModalData(store.getState(), 'MODAL_RECEIVE')).toMatchObject({ account })
})

const SignBody = ({ setError, onClose }: SignRequestBodyProps<SignRequest>) => (
  <>
    <button type="button" onClick={onClose}>
      Leave
    </button>
    <button type="button" onClick={() => setError(new Error('refused'))}>
      Fail, then leave
    </button>
  </>
)

it.each([
  ['Leave', 'Signature interrupted by user'],
  ['Fail, then leave', 'refused'],
])('whoever asked for a signature hears why there is none: %s', async (button, message) => {
  const onCancel = vi.fn()
  store.dispatch(openModal('MODAL_LOTTIE_DEBUGGER'))
  render(
    <Provider store={store}>
      <SceneSurroundings scheme="light">
        <SignRequestModal name="MODAL_LOTTIE_DEBUGGER" params={{ onCancel }} Body={SignBody} />
      </SceneSurroundings>
    </Provider>,
  )
  fireEvent.click(screen.getByText(button))
  fireEvent.click(screen.queryByText('Leave') ?? document.body)
  expect(onCancel.mock.calls).toEqual([[new Error(message)]])
  expect(screen.queryByRole('dialog')).toBeNull()
})
