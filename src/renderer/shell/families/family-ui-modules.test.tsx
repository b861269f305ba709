// @vitest-environment jsdom
import { act, render } from '@testing-library/react'
import { Suspense, useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { FamilyUiModule } from './family-ui-module.ts'
import { createFamilyUiModules } from './family-ui-modules.ts'

const module: FamilyUiModule = {
  accountHeaderManageActions() {
    const [label] = useState('Stake')
    return [{ key: 'Stake', label, icon: () => null, onClick: () => {} }]
  },
}

it.each([
  ['cosmos', 'Stake'],
  ['broken', 'no actions'],
  ['unknown', 'no actions'],
])('waits for the pieces of the family "%s"', async (family, text) => {
  vi.spyOn(console, 'error').mockReturnValue()
  const load = vi.fn(async () => {
    if (family === 'broken') throw new Error('chunk')
    return module
  })
  const getFamilyUiModule = createFamilyUiModules(name => (name === 'unknown' ? undefined : load))
  const Header = () =>
    getFamilyUiModule(family)?.accountHeaderManageActions?.({ account: {} as never })?.[0]?.label ??
    'no actions'

  const { container } = await act(async () =>
    render(<Suspense fallback="…" children={<Header />} />),
  )
  expect(container.textContent).toBe(text)
  expect(load).toHaveBeenCalledTimes(family === 'unknown' ? 0 : 1)
})
