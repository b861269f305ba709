/** "private" can be paid without anybody seeing it. */
export type ZcashRecipientType = 'public' | 'private'

/** Where the money comes from and where it goes. */
export type ZcashTransferType =
  'transparent' | 'transparent-to-shielded' | 'shielded' | 'shielded-to-transparent'

export type ZcashSender = 'public' | 'private'

export function deriveTransferType(
  sender: ZcashSender | undefined,
  recipientType: ZcashRecipientType | undefined,
): ZcashTransferType {
  const isPrivate = recipientType === 'private'
  if (sender === 'private') return isPrivate ? 'shielded' : 'shielded-to-transparent'
  return isPrivate ? 'transparent-to-shielded' : 'transparent'
}

export function isTransparentSpend(transferType: ZcashTransferType | undefined): boolean {
  return transferType === 'transparent' || transferType === 'transparent-to-shielded'
}

export function isShieldedTransaction({
  transferType,
}: {
  transferType?: ZcashTransferType
}): boolean {
  return transferType !== undefined && transferType !== 'transparent'
}
