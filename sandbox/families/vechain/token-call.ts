const toWord = (hex: string) => hex.padStart(64, '0')

/** Calls `transfer(address,uint256)`. */
export const writeTransfer = (to: string, amount: bigint): string =>
  `0xa9059cbb${toWord(to.slice(2).toLowerCase())}${toWord(amount.toString(16))}`

export function readTransfer(data: string): { to: string; amount: bigint } | undefined {
  const [, to, amount] = /^0xa9059cbb0{24}(.{40})(.{64})$/.exec(data) ?? []
  return to && amount ? { to: `0x${to}`, amount: BigInt(`0x${amount}`) } : undefined
}
