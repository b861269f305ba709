import {
  listInternalWallets,
  listLinkedWallets,
  readPriorities,
} from '#packages/pay/card-api/samples/sample-wallets.ts'

type Wallets = ReturnType<typeof listInternalWallets>

let wallets: Wallets | undefined
let priorities: ReturnType<typeof readPriorities>
let isReorderEnabled = false

/** Nothing while the issuer answers. */
export const getMockInternalWallets = () => wallets

export function setMockWalletsFunded(): void {
  wallets = listInternalWallets(true)
}

export function setMockWalletsUnfunded(): void {
  wallets = listInternalWallets(false)
}

/** Fills the wallets of one coin, such as "btc". */
export function fundMockWallet(currency: string): void {
  const funded = listInternalWallets(true)
  wallets = (wallets ?? listInternalWallets(false)).map(
    (wallet, place) => (wallet.currency.toLowerCase() === currency && funded[place]) || wallet,
  )
}

export function resetMockWallets(): void {
  wallets = undefined
  setWalletReorderEnabled(false)
}

export const isWalletReorderEnabled = () => isReorderEnabled

export function setWalletReorderEnabled(isOn: boolean): void {
  isReorderEnabled = isOn
  if (!isOn) priorities = undefined
}

export function internalWalletsAnswer(
  walletFunded: boolean | undefined,
  isMockRequest: boolean,
): Wallets | undefined {
  if (wallets) return wallets
  if (isReorderEnabled) return listInternalWallets(true)
  if (walletFunded !== undefined || isMockRequest) return listInternalWallets(walletFunded ?? false)
}

export const cardLinkedWallets = () => listLinkedWallets(priorities)

/** False when the order was not taken: a wallet is missing, or unknown. */
export function reorderMockWallets(order: Parameters<typeof readPriorities>[0]): boolean {
  const read = isReorderEnabled ? readPriorities(order) : undefined
  priorities = read ?? priorities
  return read !== undefined
}
