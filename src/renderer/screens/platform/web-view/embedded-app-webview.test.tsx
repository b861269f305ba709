// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { Provider } from 'react-redux'
import { afterEach, expect, it, vi } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { startFakeMainProcess } from '#tests/fake-main-process.ts'
import { testManifest } from '#wallet-api/testing/test-manifest.ts'
import { EmbeddedAppWebview } from './embedded-app-webview.tsx'

afterEach(() => {
  cleanup()
  vi.useRealTimers()
})

it('an app whose server is silent can be opened anew', async () => {
  vi.useFakeTimers()
  startFakeMainProcess()
  const { container } = render(
    <Provider store={createStore()}>
      <SceneSurroundings scheme="light">
        <EmbeddedAppWebview manifest={testManifest} />
      </SceneSurroundings>
    </Provider>,
  )
  const frame = container.querySelector('iframe')
  await act(() => vi.advanceTimersByTimeAsync(15_000))
  fireEvent.click(screen.getByText('Reload'))
  expect(frame?.isConnected).toBe(false)
  expect(container.querySelector('iframe')?.src).toBe(frame?.src)
})
