// @vitest-environment jsdom
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { SceneSurroundings } from '../../../gallery/scene-surroundings.tsx'
import { PortfolioContentCard } from './portfolio-content-card.tsx'

test('an address from outside stays one picture, and closing is no click on the card', () => {
  const onClick = vi.fn()
  const onClose = vi.fn()
  const image = 'https://pictures.test/a.png"), url("https://tracker.test/'
  render(
    <SceneSurroundings scheme="light">
      <PortfolioContentCard title="Stake" image={image} onClick={onClick} onClose={onClose} />
    </SceneSurroundings>,
  )
  const { backgroundImage } = getComputedStyle(screen.getByRole('article'))
  expect(backgroundImage.match(/(?<!\\)"/g)).toHaveLength(2)

  fireEvent.click(screen.getByRole('button', { name: 'Close' }))
  expect([onClick, onClose].map(({ mock }) => mock.calls.length)).toEqual([0, 1])
  fireEvent.click(screen.getByText('Stake'))
  expect(onClick).toHaveBeenCalledOnce()
})
