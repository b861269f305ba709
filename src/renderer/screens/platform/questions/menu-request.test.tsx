// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { I18nextProvider } from 'react-i18next'
import { Provider } from 'react-redux'
import { afterEach, expect, it } from 'vitest'
import { i18n } from '#renderer/shell/i18n/translations.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ActionMenuDialog } from './action-menu-dialog.tsx'
import { requestMenuOption } from './menu-request.ts'

afterEach(cleanup)

it('answers every app that asks for a choice, also when the user makes none', async () => {
  const store = createStore()
  render(
    <Provider store={store}>
      <I18nextProvider i18n={i18n}>
        <ActionMenuDialog />
      </I18nextProvider>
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
