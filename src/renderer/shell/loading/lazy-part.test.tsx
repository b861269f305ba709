// @vitest-environment jsdom
import { render } from '@testing-library/react'
import { Suspense } from 'react'
import { expect, it } from 'vitest'
import { lazyPart } from './lazy-part.ts'

it('waits for its code, and is drawn without a gap once that is there', async () => {
  const Part = lazyPart(async () => ({ default: ({ name }: { name: string }) => name }))
  const draw = () =>
    render(
      <Suspense fallback="…">
        <Part name="Market" />
      </Suspense>,
    )
  const first = draw()
  expect(first.container.textContent).toBe('…')
  expect(await first.findByText('Market')).toBeTruthy()
  expect(draw().container.textContent).toBe('Market')
})
