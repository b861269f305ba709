// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { RequestCancelled } from '#core/errors/wallet-errors.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import {
  type SignRequest,
  type SignRequestBodyProps,
  SignRequestModal,
} from './sign-request-modal.tsx'

afterEach(cleanup)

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
  ['Leave', new RequestCancelled('Signature interrupted by user')],
  ['Fail, then leave', new Error('refused')],
])('whoever asked for a signature hears why there is none: %s', async (button, reason) => {
  const onCancel = vi.fn()
  const store = createStore()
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
  expect(onCancel.mock.calls).toEqual([[reason]])
  expect(screen.queryByRole('dialog')).toBeNull()
})
