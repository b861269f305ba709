// @vitest-environment jsdom
import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test } from 'vitest'
import { decorativeHues } from '../tokens/color-tokens.ts'
import { Avatar } from './avatar.tsx'
import { getDecorativeBackground, getDecorativeTextColor } from './decorative-colors.ts'
import { MediaImage } from './media-image.tsx'
import { Trend } from './trend.tsx'

afterEach(cleanup)

const image = () => screen.getByRole('img').querySelector('img')

test('a picture that cannot be had leaves its letter, until there is hope again', () => {
  const { rerender } = render(<MediaImage src="one.svg" alt="Bitcoin" fallback="𝔹itcoin" />)
  const fail = () => fireEvent.error(image() as HTMLImageElement)
  fail()
  expect(screen.getByRole('img').textContent).toBe('𝔹')

  fireEvent(window, new Event('online'))
  expect(image()?.getAttribute('src')).toBe('one.svg')

  fail()
  rerender(<MediaImage src="two.svg" alt="Bitcoin" fallback="Bitcoin" />)
  expect(image()?.getAttribute('src')).toBe('two.svg')
  rerender(<MediaImage src="one.svg" alt="Bitcoin" fallback="Bitcoin" />)
  expect(image()?.getAttribute('src')).toBe('one.svg')
})

test('initials stand in their hue on the colour of the contact', () => {
  const fallbackColor = getDecorativeBackground('contact-1')
  render(<Avatar src="gone.png" fallbackText="AB" fallbackColor={fallbackColor} />)
  const avatar = screen.getByRole('img')
  expect(avatar.style.backgroundColor).toBe('')
  fireEvent.error(image() as HTMLImageElement)
  expect(avatar.style.backgroundColor).toBe(fallbackColor)
  expect(screen.getByText('AB').style.color).toBe(getDecorativeTextColor(fallbackColor))
})

test('texts spread over all decorative colours, each with its own text colour', () => {
  const counts = new Map<string, number>()
  for (let id = 0; id < 800; id++) {
    const color = getDecorativeBackground(`contact-${id}`)
    counts.set(color, (counts.get(color) ?? 0) + 1)
  }
  expect(counts.size).toBe(decorativeHues.length)
  expect(Math.min(...counts.values())).toBeGreaterThan(50)
  expect(getDecorativeTextColor('var(--background-decorative-red)')).toBe(
    'var(--text-decorative-strong-red)',
  )
  expect(getDecorativeTextColor('#ff0000')).toBe('var(--text-black)')
  expect(getDecorativeTextColor()).toBe('var(--text-base)')
})

test.each([
  { value: 0.005, text: '0.01%', color: 'text-success' },
  { value: -3.456, text: '3.46%', color: 'text-error' },
  { value: -0.001, text: '0.00%', color: 'text-muted' },
])('a change of $value per cent', ({ value, text, color }) => {
  render(<Trend value={value} />)
  const trend = screen.getByRole('img')
  expect(trend.textContent).toBe(text)
  expect(trend.classList.contains(color)).toBe(true)
})
