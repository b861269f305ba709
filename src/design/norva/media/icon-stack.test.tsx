// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { CryptoIconStack } from './crypto-icon-stack.tsx'

afterEach(cleanup)

it.each([
  [4, 4, undefined],
  [5, 3, '+2'],
  [150, 3, '+99'],
])('of %i icons it shows %i, and counts the others', (count, shown, badge) => {
  const items = Array.from({ length: count }, (_, index) => ({
    talisoId: `${index}`,
    ticker: `T${index}`,
  }))
  render(<CryptoIconStack items={items} size={24} />)
  const stack = screen.getByRole('group', { name: items.map(({ ticker }) => ticker).join(', ') })
  expect(stack.children).toHaveLength(shown + (badge ? 1 : 0))
  expect(screen.queryByTestId('icon-stack-overflow')?.textContent).toBe(badge)
})
