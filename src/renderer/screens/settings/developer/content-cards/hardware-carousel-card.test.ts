import { expect, test } from 'vitest'
import { buildHardwareCarouselCard, firstHardwareForm } from './hardware-carousel-card.ts'

test('a category has a link only together with its button', () => {
  const form = { ...firstHardwareForm, categoryCta: '  ', categoryLink: 'https://example.com' }
  expect(buildHardwareCarouselCard(form).category).toMatchObject({ cta: '', link: '' })
})

test('an order that is no number goes to the card alone', () => {
  const { category, card } = buildHardwareCarouselCard({ ...firstHardwareForm, order: 'abc' })
  expect(category.order).toBe(0)
  expect(card.extras?.order).toBe('abc')
})
