/** Payments to exchanges often need a memo, a tag or the like here: the user is reminded of it. */
export const MEMO_TAG_FAMILIES: readonly string[] = [
  'cardano',
  'casper',
  'cosmos',
  'crypto_org',
  'hedera',
  'solana',
  'stacks',
  'stellar',
  'ton',
  'xrp',
  'canton',
]
