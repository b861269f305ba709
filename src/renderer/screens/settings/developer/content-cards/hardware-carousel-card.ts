import { getDeviceModel } from '#core/device-models/device-model.ts'
import { CUSTOM_LOCK_SCREEN_MODELS } from '#core/device-models/lock-screen-specs.ts'
import { ALWAYS_ON_CATEGORY_ID } from '#renderer/shell/content-cards/category-cards.ts'
import {
  ContentCardLocation,
  ContentCardPlatform,
  ContentCardsLayout,
  ContentCardsType,
} from '#renderer/shell/content-cards/content-card-kinds.ts'
import type {
  CategoryCard,
  ContentCard,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'

export const firstHardwareForm = {
  categoryTitle: '',
  categoryCta: '',
  categoryLink: '',
  productTitle: '',
  subDescription: '',
  tag: '',
  mediaUrl: '',
  link: '',
  order: '0',
}
export type HardwareCarouselCardForm = typeof firstHardwareForm

export const makeCardId = (time = Date.now()) => `local-top-wallet-hardware-${time}`

/** A card of the always-on carousel, and the category that all of them share. */
export function buildHardwareCarouselCard(
  form: HardwareCarouselCardForm,
  id = makeCardId(),
): { category: CategoryCard; card: ContentCard } {
  const { subDescription, tag, order } = form
  const created = new Date()
  const cta = form.categoryCta.trim()
  return {
    category: {
      id: `alwayson-category-${id}`,
      categoryId: ALWAYS_ON_CATEGORY_ID,
      location: ContentCardLocation.Portfolio,
      created,
      order: Number(order) || 0,
      cardsLayout: ContentCardsLayout.carousel,
      cardsType: ContentCardsType.smallSquare,
      title: form.categoryTitle.trim(),
      description: '',
      cta,
      link: cta && form.categoryLink.trim(),
      isDismissable: true,
    },
    card: {
      id,
      created,
      viewed: false,
      extras: {
        platform: ContentCardPlatform.Desktop,
        type: ContentCardsType.smallSquare,
        categoryId: ALWAYS_ON_CATEGORY_ID,
        title: form.productTitle.trim(),
        order,
        media: form.mediaUrl.trim(),
        mediaType: 'image',
        link: form.link.trim(),
        ...(subDescription.trim() && { subDescription: subDescription.trim() }),
        ...(tag.trim() && { tag: tag.trim() }),
      },
    },
  }
}

/** One card for each touchscreen device. */
export function listSampleForms(): HardwareCarouselCardForm[] {
  return CUSTOM_LOCK_SCREEN_MODELS.map((id, place) => ({
    ...firstHardwareForm,
    categoryTitle: 'Touchscreen offers',
    productTitle: getDeviceModel(id).productName,
    tag: place === 0 ? '-10%' : '',
    link: 'talisowallet://manager',
    order: String(place),
  }))
}
