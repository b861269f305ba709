// @vitest-environment jsdom
import { renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { Provider } from 'react-redux'
import { expect, it } from 'vitest'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { setHasSeenQ3Tour } from '#renderer/shell/store/settings/settings.slice.ts'
import { useReleaseTourGate } from './use-release-tour-gate.ts'

it('holds other prompts back until the start after a release tour', () => {
  const store = createStore()
  const wrapper = ({ children }: { children: ReactNode }) => (
    <Provider store={store}>{children}</Provider>
  )
  const value = { enabled: true, params: { variant: 'q3_a' as const } }
  store.dispatch(setOverride({ key: 'releaseTour', value }))
  const first = renderHook(useReleaseTourGate, { wrapper })
  store.dispatch(setHasSeenQ3Tour(true))
  first.rerender()
  expect(first.result.current).toBe(false)
  expect(renderHook(useReleaseTourGate, { wrapper }).result.current).toBe(true)
})
