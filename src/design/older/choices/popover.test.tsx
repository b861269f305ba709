// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SceneSurroundings } from '../../gallery/scene-surroundings.tsx'
import { ModalFrame } from '../modal/modal-frame.tsx'
import { Popover } from './popover.tsx'

test('Escape closes an explanation first, and then the dialog around it', () => {
  const onClose = vi.fn()
  render(
    <SceneSurroundings scheme="light">
      <ModalFrame isOpened onClose={onClose}>
        <Popover content="Explanation">Why?</Popover>
      </ModalFrame>
    </SceneSurroundings>,
  )
  const anchor = screen.getByRole('button', { name: 'Why?' })
  anchor.focus()
  fireEvent.click(anchor)
  fireEvent.keyDown(anchor, { key: 'Escape' })
  expect(anchor.getAttribute('aria-expanded')).toBe('false')
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.keyDown(anchor, { key: 'Escape' })
  expect(onClose).toHaveBeenCalledOnce()
})
