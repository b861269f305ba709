/** Words that campaigns use for where and how their cards appear. */
export const ContentCardLocation = {
  Portfolio: 'portfolio',
  BottomPortfolio: 'bottom_portfolio',
  Action: 'action',
  NotificationCenter: 'notification_center',
  GenericAwarenessModal: 'generic_awareness_modal',
} as const

export const ContentCardsType = {
  smallSquare: 'small_square',
  mediumSquare: 'medium_square',
  bigSquare: 'big_square',
  action: 'action',
  category: 'category',
  hero: 'hero',
} as const

export const ContentCardsLayout = {
  unique: 'unique',
  carousel: 'carousel',
  grid: 'grid',
} as const

export const ContentCardPlatform = { Desktop: 'desktop' } as const
