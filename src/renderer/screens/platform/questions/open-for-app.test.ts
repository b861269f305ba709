import { expect, test } from 'vitest'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isModalOpened } from '#renderer/shell/store/modals.slice.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { openModalForApp } from './open-for-app.ts'

const name = 'MODAL_CONNECT_DEVICE'
const data = { onResult() {}, onCancel() {} }

test('an app closes its own dialog, and none that was opened later', () => {
  const store = createStore()
  const isOpen = () => isModalOpened(store.getState(), name)
  const app = new AbortController()
  const open = () =>
    openModalForApp(store, { manifest: testManifest, signal: app.signal }, name, data)
  const closeFirst = open()
  const closeSecond = open()
  closeFirst()
  expect(isOpen()).toBe(true)
  closeSecond()
  expect(isOpen()).toBe(false)

  app.abort(new Error('the app was closed'))
  expect(open).toThrow('the app was closed')
  expect(isOpen()).toBe(false)
})
