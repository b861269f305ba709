// @vitest-environment jsdom
import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { FocusReturn } from './focus-return.tsx'

it('what a menu’s entry opened gives the focus back to the menu’s button', async () => {
  const draw = (hasMenu: boolean, isOpen: boolean) => (
    <>
      <button type="button" aria-controls="menu">
        Menu
      </button>
      {hasMenu && (
        <div role="menu" id="menu">
          <button type="button">Entry</button>
        </div>
      )}
      {isOpen && <FocusReturn />}
    </>
  )
  const { rerender } = render(draw(true, false))
  screen.getByText('Entry').focus()
  rerender(draw(true, true))
  rerender(draw(false, true))
  expect(document.activeElement).toBe(document.body)
  rerender(draw(false, false))
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByText('Menu')))
})

it('a dialog that took the place of another one gives the focus back to where that began', async () => {
  const draw = (layer?: 'first' | 'second') => (
    <>
      <button type="button">Opener</button>
      {layer && (
        <div key={layer}>
          <button type="button">{layer}</button>
          <FocusReturn />
        </div>
      )}
    </>
  )
  const { rerender } = render(draw())
  screen.getByText('Opener').focus()
  rerender(draw('first'))
  screen.getByText('first').focus()
  rerender(draw('second'))
  screen.getByText('second').focus()
  rerender(draw())
  await vi.waitFor(() => expect(document.activeElement).toBe(screen.getByText('Opener')))
})
