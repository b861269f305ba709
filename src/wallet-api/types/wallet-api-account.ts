import type { BigNumber } from '#core/amounts/big-number.ts'
import type { AccountReadiness } from '#core/model/account.ts'

/** An account as embedded apps see it. */
export type WalletApiAccount = {
  /** Not the wallet's own id, which tells the extended public key. */
  id: string
  name: string
  /** Where it receives at present. */
  address: string
  /** The id of the coin or token. */
  currency: string
  /** In the smallest unit, as is the next. */
  balance: BigNumber
  spendableBalance: BigNumber
  blockHeight?: number
  lastSyncDate: Date
  /** Of a token account. */
  parentAccountId?: string
  publicKey?: string
  readiness?: AccountReadiness
}

export type RawWalletApiAccount = Omit<
  WalletApiAccount,
  'balance' | 'spendableBalance' | 'lastSyncDate'
> & { balance: string; spendableBalance: string; lastSyncDate: string }
