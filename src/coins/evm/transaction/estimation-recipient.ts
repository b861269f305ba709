/** Burnt coins lie there: the address has been used, and nobody owns it. */
const USED_ADDRESS = '0x000000000000000000000000000000000000dEaD'
/** Addresses this low belong to the system of these chains. */
const ZKSYNC_ADDRESS = '0x123000000000000000000000000000000000dEaD'

export function getEvmEstimationRecipient(currencyId: string): string {
  return ['zksync', 'zksync_sepolia'].includes(currencyId) ? ZKSYNC_ADDRESS : USED_ADDRESS
}
