// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { Database } from '#main/database/database.ts'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { hasPasswordSelector, setHasPassword } from '#renderer/shell/store/application.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'

// Modals load when they open, which takes a while the first time.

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
  const closed = () => expect.poll(() => screen.queryByRole('dialog')).toBeNull()

  it('is set once it was typed twice', async () => {
    await open(openModal('MODAL_PASSWORD'))
    await type({ 'New password': 'horse', 'New password again': 'house' })
    const mismatch = screen.getByText(/The two new passwords differ/)
    const described = screen.getByLabelText('New password again').getAttribute('aria-describedby')
    expect(mismatch.closest('[id]')?.id).toBe(described)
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

  it('that was cut short the second time is told on Enter', async () => {
    await open(openModal('MODAL_PASSWORD'))
    await type({ 'New password': 'correct horse' })
    const again = screen.getByLabelText('New password again')
    fireEvent.focus(again)
    await type({ 'New password again': 'correct hors' })
    expect(screen.queryByText(/differ/)).toBeNull()
    fireEvent.keyDown(again, { key: 'Enter' })
    expect(screen.getByText(/differ/)).toBeTruthy()
  })

  it('of a few letters is taken, with a word on how little it protects', async () => {
    await open(openModal('MODAL_PASSWORD'))
    await type({ 'New password': 'a', 'New password again': 'a' })
    expect(screen.getByText(/protects little/)).toBeTruthy()
    expect(save().disabled).toBe(false)
    await type({ 'New password': 'correct horse' })
    expect(screen.queryByText(/protects little/)).toBeNull()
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
