// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { SceneSurroundings } from '#design/gallery/scene-surroundings.tsx'
import { PortfolioContentBanner } from './portfolio-content-banner.tsx'

afterEach(cleanup)

it.each(['constructor', '__proto__', 'Gift'])(
  'an announcement is drawn whatever its icon is called: %s',
  icon => {
    const card = { title: 'News', description: '', icon, onClick() {}, onClose() {} }
    const { container } = render(
      <SceneSurroundings scheme="light">
        <PortfolioContentBanner {...card} />
      </SceneSurroundings>,
    )
    expect(screen.getByText('News')).toBeTruthy()
    expect(container.querySelector('button svg')).not.toBeNull()
  },
)
