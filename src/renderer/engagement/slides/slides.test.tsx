// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { findWindow } from './pagination-dots.tsx'
import { Slides } from './slides.tsx'
import { useSlidesContext } from './slides-context.ts'

afterEach(cleanup)

function Buttons() {
  const { goToNext, goToPrevious } = useSlidesContext()
  return (
    <>
      <button type="button" onClick={goToPrevious}>
        Back
      </button>
      <button type="button" onClick={goToNext}>
        Next
      </button>
    </>
  )
}

it('goes through the slides and stops at both ends, also where nothing moves', () => {
  const changed = vi.fn()
  render(
    <Slides initialSlideIndex={-2} onSlideChange={changed}>
      <Slides.Content>
        {['first', 'second'].map(text => (
          <Slides.Content.Item key={text}>{text}</Slides.Content.Item>
        ))}
      </Slides.Content>
      <Slides.Footer>
        <Buttons />
      </Slides.Footer>
    </Slides>,
  )
  for (const [button, shown] of [
    ['Back', 'first'],
    ['Next', 'second'],
    ['Next', 'second'],
    ['Back', 'first'],
  ] as const) {
    fireEvent.click(screen.getByText(button))
    expect(screen.getByText(shown)).toBeTruthy()
  }
  expect(changed.mock.calls).toEqual([[1], [0]])
})

it.each([
  [0, 3, true, 0, 3],
  [3, 6, true, 1, 4],
  [3, 6, false, 2, 4],
  [5, 6, true, 2, 4],
])('at dot %i of %i, forward: %s, shows from %i on %i', (current, total, isForward, ...shown) => {
  const { first, visible } = findWindow(current, total, isForward)
  expect([first, visible]).toEqual(shown)
})
