type SwapEntry = { isCurrencySupported: boolean; isSwapAvailable: boolean }

/** On mobile, swapping starts elsewhere. */
export function isSwapEntryAvailable(
  platform: 'desktop' | 'mobile',
  { isCurrencySupported, isSwapAvailable }: SwapEntry,
): boolean {
  return platform === 'desktop' && isCurrencySupported && isSwapAvailable
}
