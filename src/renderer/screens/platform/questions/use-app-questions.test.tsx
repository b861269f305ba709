// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { openDialog } from '#renderer/screens/asset-picker/dialog/modular-dialog.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { useAppQuestions } from './use-app-questions.ts'

it('an app that ends takes its own asset picker with it, and nobody else’s', () => {
  const store = createStore()
  const picker = () => store.getState().modularDialog
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>
      <SceneSurroundings scheme="light">{children}</SceneSurroundings>
    </Provider>
  )
  const { requestAccount } = renderHook(useAppQuestions, { wrapper }).result.current
  const ask = () => {
    const app = new AbortController()
    const question = { manifest: testManifest, signal: app.signal, areCurrenciesFiltered: false }
    requestAccount?.({ ...question, onSuccess() {}, onError() {} })
    return app
  }
  const answered = ask()
  picker().dialogParams?.onAccountSelected?.(makeTestAccount('0x1'))
  store.dispatch(openDialog({}))
  answered.abort()
  expect(picker().isOpen).toBe(true)

  ask().abort()
  expect(picker().isOpen).toBe(false)
})
