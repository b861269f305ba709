/** Apps know some families by the names that these had when the interface was made. */
const appFamilies = new Map([
  ['evm', 'ethereum'],
  ['xrp', 'ripple'],
  ['multiversx', 'elrond'],
])
const walletFamilies = new Map([...appFamilies].map(([wallet, app]) => [app, wallet]))

export function toAppFamily(walletFamily: string): string {
  return appFamilies.get(walletFamily) ?? walletFamily
}

export function toWalletFamily(appFamily: string): string {
  return walletFamilies.get(appFamily) ?? appFamily
}
