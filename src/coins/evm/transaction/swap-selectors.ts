/** Methods of swap and bridge contracts, by the first four bytes of a call. */
export const SWAP_SELECTOR_NAMES: Readonly<Record<string, string | undefined>> = {
  '0x54e3f31b': 'SimpleSwap',
  '0x64466805': 'swapOnZeroXv4',
  '0x81033120': 'swapOnZeroXv2',
  '0x935fb84b': 'buyOnUniswap',
  '0x972250fe': 'bridgeToV2',
  '0x9871efa4': 'unxswapByOrderId',
  '0xa6886da9': 'directUniV3Swap',
  '0xa94e78ef': 'multiSwap',
  '0xb80c2f09': 'smartSwapByOrderId',
  '0xc03786b0': 'buyOnUniswapFork',
  '0xf5661034': 'swapOnUniswapFork',

  '0x0502b1c5': 'unoswap',
  '0x12aa3caf': 'swap',
  '0x3c15fd91': 'unoswapToWithPermit',
  '0x3eca9c0a': 'fillOrderRFQ',
  '0x70ccbd31': 'fillOrderRFQToWithPermit',
  '0x84bd6d29': 'clipperSwap',
  '0xc805a666': 'clipperSwapToWithPermit',
}
