const EDGE_LENGTH = 8

/** People compare the beginning and the end of an address. Short ones have no middle. */
export function splitAddressForDisplay(address: string) {
  if (address.length <= 2 * EDGE_LENGTH) return { start: address, middle: '', end: '' }
  return {
    start: address.slice(0, EDGE_LENGTH),
    middle: address.slice(EDGE_LENGTH, -EDGE_LENGTH),
    end: address.slice(-EDGE_LENGTH),
  }
}
