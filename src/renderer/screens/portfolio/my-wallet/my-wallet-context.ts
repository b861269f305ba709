import { createSafeContext } from '#design/norva/foundations/safe-context.tsx'

export type MyWalletView = 'main' | 'backupHub'

export type MyWalletState = {
  close(): void
  view: MyWalletView
  /** Where the view slides in from. */
  direction: 'forward' | 'back'
  navigateTo(view: MyWalletView): void
  goBack(): void
}

export const [MyWalletContext, useSafeMyWallet] = createSafeContext<MyWalletState>('MyWallet')

export const useMyWallet = () =>
  useSafeMyWallet({ consumerName: 'MyWallet', contextRequired: true })

/** As events name the panel. */
export const MY_WALLET_PAGE = 'My Wallet'
