import {
  AwarenessCardLayout,
  type AwarenessCarouselSlide,
  type AwarenessContentCard,
  type AwarenessFeatureItem,
} from '#renderer/engagement/awareness/awareness-content.ts'

const sharedFields = [
  'title',
  'subtitle',
  'imageUrlLight',
  'imageUrlDark',
  'primaryButtonLabel',
  'primaryButtonLink',
] as const
export const messageFields = [
  ...sharedFields,
  'secondaryButtonLabel',
  'secondaryButtonLink',
] as const
export const slideFields = [...sharedFields, 'navigationButtonLabel'] as const
export const itemFields = ['icon', 'title', 'subtitle'] as const

export type AwarenessCardForm = Record<(typeof messageFields)[number], string> & {
  /** Any other word makes a feature intro. */
  layout: string
  /** By itself at the start, or when something opens its campaign. */
  trigger: 'app_start' | 'link'
  slides: Record<(typeof slideFields)[number], string>[]
  items: Record<(typeof itemFields)[number], string>[]
}

const { Carousel, FeatureIntro, Prompt } = AwarenessCardLayout

/** One card for each layout and trigger: the next one takes its place. */
export function buildAwarenessCard(form: AwarenessCardForm): AwarenessContentCard {
  const layout = [Carousel, Prompt].find(known => known === form.layout) ?? FeatureIntro
  const id = `${form.trigger === 'app_start' ? 'app_start' : 'qa'}_${layout}`
  if (layout === Carousel) {
    const data = form.slides.map((slide): AwarenessCarouselSlide => pick(slide, slideFields))
    return { id, layout, data, isReady: true }
  }
  const message = { id, ...pick(form, messageFields) }
  if (layout === Prompt) return { ...message, layout }
  const items = form.items.map((item): AwarenessFeatureItem => pick(item, itemFields))
  return { ...message, layout, items, isReady: true }
}

function pick<Name extends string>(from: Record<Name, string>, names: readonly Name[]) {
  return Object.fromEntries(names.map(name => [name, from[name]])) as Record<Name, string>
}
