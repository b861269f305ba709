import { isValidAddressForCurrency } from './currency-codec.ts'

/** The `validateAddress` of the family's bridge. */
export async function validateAddress(
  address: string,
  { currencyId }: { currencyId?: string },
): Promise<boolean> {
  if (!currencyId) throw new Error('Missing currency parameter for address validation on Bitcoin')
  try {
    return isValidAddressForCurrency(address, currencyId)
  } catch {
    return false // a currency that the family does not know has no addresses
  }
}
