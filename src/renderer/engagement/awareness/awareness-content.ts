import { z } from 'zod'
import type { AwarenessCard } from '#renderer/shell/content-cards/awareness-cards.ts'

/** Campaigns and stored cards name their layout by these words. */
export const AwarenessCardLayout = {
  Carousel: 'carousel',
  FeatureIntro: 'feature_intro',
  Prompt: 'prompt',
} as const

const text = z.string()
const slide = z.looseObject({
  title: text,
  subtitle: text,
  imageUrlLight: text,
  imageUrlDark: text,
  primaryButtonLabel: text,
  primaryButtonLink: text,
  navigationButtonLabel: text,
})
const item = z.object({ icon: text, title: text, subtitle: text })
const message = {
  id: text,
  title: text,
  subtitle: text,
  imageUrlLight: text,
  imageUrlDark: text,
  primaryButtonLabel: text,
  primaryButtonLink: text,
  secondaryButtonLabel: text,
  secondaryButtonLink: text,
}
const contentSchema = z.discriminatedUnion('layout', [
  z.looseObject({
    id: text,
    layout: z.literal(AwarenessCardLayout.Carousel),
    isReady: z.boolean(),
    data: z.array(slide),
  }),
  z.looseObject({
    ...message,
    layout: z.literal(AwarenessCardLayout.FeatureIntro),
    items: z.array(z.unknown()).transform(items => items.filter(isItem)),
  }),
  z.looseObject({ ...message, layout: z.literal(AwarenessCardLayout.Prompt) }),
])

export type AwarenessCarouselSlide = z.infer<typeof slide>
export type AwarenessFeatureItem = z.infer<typeof item>
export type AwarenessContentCard = z.infer<typeof contentSchema>

const isItem = (value: unknown): value is AwarenessFeatureItem => item.safeParse(value).success

/** Undefined for a card that lacks what its layout needs. */
export function readAwarenessCard(card: unknown): AwarenessContentCard | undefined {
  return contentSchema.safeParse(card).data
}

export const isValidAwarenessCard = (value: unknown): value is AwarenessCard =>
  readAwarenessCard(value) !== undefined

export function isAwarenessCardReady(card: unknown): boolean {
  const content = readAwarenessCard(card)
  if (content?.layout !== AwarenessCardLayout.Carousel) return content !== undefined
  return content.isReady && content.data.length > 0
}
