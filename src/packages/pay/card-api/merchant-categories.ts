const CARD_MERCHANT_CATEGORIES = [
  'SUBSCRIPTIONS',
  'FOOD',
  'TRAVEL',
  'ENTERTAINMENT',
  'HEALTH',
  'ATM',
  'UTILITIES',
  'MISC',
] as const

export type CardMerchantCategory = (typeof CARD_MERCHANT_CATEGORIES)[number]
