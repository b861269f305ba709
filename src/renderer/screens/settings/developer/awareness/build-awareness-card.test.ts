import { expect, test } from 'vitest'
import { isAwarenessCardReady } from '#renderer/engagement/awareness/awareness-content.ts'
import { type AwarenessCardForm, buildAwarenessCard } from './build-awareness-card.ts'

const texts = {
  title: 'Title',
  subtitle: '',
  imageUrlLight: '',
  imageUrlDark: '',
  primaryButtonLabel: 'Go',
  primaryButtonLink: '',
}
const slide = { ...texts, navigationButtonLabel: 'Next' }
const form: AwarenessCardForm = {
  ...texts,
  secondaryButtonLabel: '',
  secondaryButtonLink: '',
  layout: 'carousel',
  trigger: 'app_start',
  slides: [slide, slide, slide],
  items: [{ icon: 'Star', title: 'One', subtitle: '' }],
}

test.each([
  ['carousel', ['data', 'id', 'isReady', 'layout']],
  [
    'prompt',
    [...Object.keys(texts), 'id', 'layout', 'secondaryButtonLabel', 'secondaryButtonLink'],
  ],
  [
    'whatever',
    [
      ...Object.keys(texts),
      'id',
      'isReady',
      'items',
      'layout',
      'secondaryButtonLabel',
      'secondaryButtonLink',
    ],
  ],
])('a card with the layout "%s" has only what the layout shows', (layout, fields) => {
  const card = buildAwarenessCard({ ...form, layout })
  expect(Object.keys(card).toSorted()).toEqual(fields.toSorted())
  expect(isAwarenessCardReady(card)).toBe(true)
})

test('only cards for the start come up by themselves', () => {
  expect(buildAwarenessCard(form).id).toMatch(/^app_start/)
  expect(buildAwarenessCard({ ...form, trigger: 'link' }).id).not.toMatch(/^app_start/)
})
