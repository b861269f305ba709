// @vitest-environment jsdom
import '#tests/page-without-layout.ts'
import { act, render } from '@testing-library/react'
import { Provider } from 'react-redux'
import { expect, it, vi } from 'vitest'
import { setEnv } from '#core/env/env.ts'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { isModalOpened, openModal } from '#renderer/shell/store/modals.slice.ts'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'

// Modals load when they open, which takes a while the first time.

it('connects a device for an embedded app', async () => {
  setEnv('MOCK', '1')
  const onResult = vi.fn()
  const store = createStore()
  store.dispatch(updateSettings({ hasCompletedOnboarding: true }))
  store.dispatch(openModal('MODAL_CONNECT_DEVICE', { onResult }))
  await act(async () =>
    render(
      <Provider store={store}>
        <SceneSurroundings scheme="light">
          <ModalHost />
        </SceneSurroundings>
      </Provider>,
    ),
  )
  await expect
    .poll(() => onResult.mock.lastCall?.[0])
    .toMatchObject({ appAndVersion: { name: 'OSMAR' } })
  expect(isModalOpened(store.getState(), 'MODAL_CONNECT_DEVICE')).toBe(false)
  setEnv('MOCK', '')
})
