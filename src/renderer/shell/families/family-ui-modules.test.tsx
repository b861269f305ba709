// @vitest-environment jsdom
import { act, render } from '@testing-library/react'
import { Suspense, useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { FamilyUiModule } from './family-ui-module.ts'
import { createFamilyUiModules } from './family-ui-modules.ts'

const module: FamilyUiModule = { accountHeaderManageActions: useActions }

function useActions() {
  const [label] = useState('Stake')
  return [{ key: 'Stake', label, icon: () => null, onClick: () => {} }]
}

type HeaderProps = { getModule: ReturnType<typeof createFamilyUiModules> }

function Header({ getModule }: HeaderProps) {
  const actions = getModule('family')?.accountHeaderManageActions?.({ account: {} as never })
  return actions?.[0]?.label ?? 'no actions'
}

it.each([
  ['with pieces', async () => module, 'Stake'],
  ['whose pieces do not load', () => Promise.reject(new Error('chunk')), 'no actions'],
  ['without pieces', undefined, 'no actions'],
])('waits for a family %s', async (_, load, text) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const getModule = createFamilyUiModules(() => load)
  const { container } = await act(async () =>
    render(
      <Suspense fallback="…">
        <Header getModule={getModule} />
      </Suspense>,
    ),
  )
  expect(container.textContent).toBe(text)
})
