// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ActionMenuDialog } from './action-menu-dialog.tsx'
import { requestMenuOption } from './menu-request.ts'

afterEach(cleanup)

it('answers every app that asks for a choice, also when the user makes none', async () => {
  const store = createStore()
  render(
    <Provider store={store}>
      <ActionMenuDialog />
    </Provider>,
  )
  const answers: (string | null)[] = []
  const ask = () =>
    store
      .dispatch(requestMenuOption([{ id: 'in', label: 'Deposit', icon: 'deposit' }]))
      .then(answer => answers.push(answer))

  await act(async () => void [ask(), ask()])
  expect(answers).toEqual([null])
  fireEvent.click(screen.getByText('Deposit'))
  await act(async () => void ask())
  expect(answers).toEqual([null, 'in'])
  fireEvent.keyDown(screen.getByRole('dialog'), { key: 'Escape' })
  await expect.poll(() => answers).toEqual([null, 'in', null])
  expect(screen.queryByRole('dialog')).toBeNull()
})
