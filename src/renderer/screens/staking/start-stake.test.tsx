// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { getModalData, isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

// Modals load when they open, which takes a while the first time.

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

it('stakes with the family of the account', async () => {
  const account = makeTestAccount('0x1')
  await open(openModal('MODAL_START_STAKE', { account, source: 'test' }))
  await expect.poll(() => stake.mock.calls).toEqual([['test']])
  expect(isModalOpened(store.getState(), 'MODAL_START_STAKE')).toBe(false)
})

it('tells those who have nothing to stake how money gets there', async () => {
  const account = makeTestAccount('0x1')
  await open(openModal('MODAL_NO_FUNDS_STAKE', { account }))
  fireEvent.click(await screen.findByRole('button', { name: 'Receive' }))
  expect(isModalOpened(store.getState(), 'MODAL_NO_FUNDS_STAKE')).toBe(false)
  expect(getModalData(store.getState(), 'MODAL_RECEIVE')).toMatchObject({ account })
})
