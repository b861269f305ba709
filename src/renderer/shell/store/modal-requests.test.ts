import { expect, it, vi } from 'vitest'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { createStore } from './create-store.ts'
import { closeAllModals, closeModal, getModalData, openModal } from './modals.slice.ts'

declare module './modals.slice.ts' {
  interface ModalData {
    MODAL_QUESTION: { onResult(result: string): void; onCancel(reason: unknown): void }
  }
}

it.each([
  ['closed', closeModal('MODAL_QUESTION')],
  ['closed with all others', closeAllModals()],
  [
    'replaced by the next request',
    openModal('MODAL_QUESTION', { onResult: () => {}, onCancel: () => {} }),
  ],
])('whoever waits for a modal gets one answer, also when it is %s', async (_, action) => {
  const store = createStore()
  const answers: unknown[] = []
  const ask = () => {
    const answer = (value: unknown) => void answers.push(value)
    store.dispatch(openModal('MODAL_QUESTION', { onResult: answer, onCancel: answer }))
    return getModalData(store.getState(), 'MODAL_QUESTION')
  }

  ask()
  store.dispatch(action)
  await vi.waitFor(() => expect(answers).toEqual([new RequestCancelled('Interrupted by user')]))

  answers.length = 0
  const request = ask()
  store.dispatch(action)
  request?.onResult('yes')
  await Promise.resolve()
  expect(answers).toEqual(['yes'])
})
