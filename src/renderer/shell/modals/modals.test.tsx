// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import type { ReactNode } from 'react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { supplyFakeHost } from '#design/older/kit/fake-host.ts'
import { StyleProvider } from '#design/older/layout/style-provider.tsx'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import { ModalHost } from './modal-host.tsx'
import { joinEntries } from './modal-registry.ts'

declare module '#renderer/shell/store/modals.slice.ts' {
  interface ModalData {
    MODAL_BROKEN: { onCancel(reason: Error): void }
    MODAL_MISSING: { onCancel(reason: Error): void }
  }
}

vi.mock(import('./modal-registry.ts'), async importOriginal => {
  const original = await importOriginal()
  const MODAL_BROKEN = () => {
    throw new Error('a fault in the modal')
  }
  return { ...original, modalRegistry: { ...original.modalRegistry, MODAL_BROKEN } }
})

supplyFakeHost()
afterEach(cleanup)

async function draw(children: ReactNode, store = createStore()) {
  await act(async () =>
    render(
      <Provider store={store}>
        <I18nextProvider i18n={i18n}>
          <StyleProvider selectedPalette="light">{children}</StyleProvider>
        </I18nextProvider>
      </Provider>,
    ),
  )
  return store
}

it('draws an open modal with its data until it closes', async () => {
  const store = await draw(<ModalHost />)
  expect(screen.queryByRole('dialog')).toBeNull()
  const token = { id: 'ethereum/erc20/spam', name: 'Spam' }
  await act(async () => void store.dispatch(openModal('MODAL_HIDE_TOKEN', { token })))
  expect((await screen.findByRole('dialog')).textContent).toContain('Spam')

  fireEvent.click(screen.getByRole('button', { name: 'Hide token' }))
  expect(screen.queryByRole('dialog')).toBeNull()
  expect(store.getState().settings.blacklistedTokenIds).toEqual([token.id])
})

it('says when a modal fails, and answers whoever waits for it', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  const store = createStore()
  const onCancel = vi.fn()
  store.dispatch(openModal('MODAL_BROKEN', { onCancel }))
  await draw(<ModalHost />, store)
  fireEvent.click(screen.getByRole('button', { name: 'Close' }))
  expect(onCancel).toHaveBeenCalledWith(new Error('a fault in the modal'))
  expect(isModalOpened(store.getState(), 'MODAL_BROKEN')).toBe(false)
})

it('answers for a modal that no room has', async () => {
  vi.spyOn(console, 'warn').mockReturnValue()
  const store = await draw(<ModalHost />)
  const onCancel = vi.fn()
  await act(async () => void store.dispatch(openModal('MODAL_MISSING', { onCancel })))
  expect(onCancel).toHaveBeenCalledOnce()
})

it('refuses two modals of one name', () => {
  const room = { MODAL_SEND: async () => ({ default: () => null }) }
  expect(() => joinEntries([room, room])).toThrow('MODAL_SEND')
})

it.each([
  [false, 0],
  [true, 1],
])('cannot be left while it works, unless that is allowed: %s', async (cancellable, closings) => {
  const onClose = vi.fn()
  await draw(
    <ConfirmModal
      isOpened
      isLoading
      cancellable={cancellable}
      analyticsName="Test"
      onConfirm={() => {}}
      onReject={() => {}}
      onClose={onClose}
    />,
  )
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  for (const button of screen.getAllByRole('button')) fireEvent.click(button)
  expect(onClose).toHaveBeenCalledTimes(closings)
})
