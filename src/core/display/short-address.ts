const SHOWN_AT_EACH_END = 8

/** Keeps both ends, which people compare: "bc1qed3m…rfgs". */
export function shortAddress(address: string): string {
  if (address.length <= 2 * SHOWN_AT_EACH_END + 1) return address
  return `${address.slice(0, SHOWN_AT_EACH_END)}…${address.slice(-SHOWN_AT_EACH_END)}`
}
