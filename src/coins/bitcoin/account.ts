import { AccountNeedResync } from '#core/errors/coin-errors.ts'
import type { Account } from '#core/model/account.ts'
import type { WalletDerivationMode } from './address/wallet-derivation-mode.ts'
import type { XpubEngine } from './engine/xpub-engine.ts'
import type { BitcoinOutput } from './transaction-ends.ts'

export type BitcoinAccount = Account & { bitcoinResources?: BitcoinResources }

export type BitcoinResources = {
  /** The unspent outputs. */
  utxos: BitcoinOutput[]
  walletAccount?: WalletAccount
}

export type WalletAccount = {
  params: {
    /** A currency id. */
    currency: string
    /** Purpose and coin type, such as `84'/0'`: the account's own level is `index`, hardened. */
    path: string
    index: number
    derivationMode: WalletDerivationMode
  }
  xpub: XpubEngine
}

/** The accounts of an older library begin with one of these. Their resources are of no use. */
const OLDER_ACCOUNT_ID = /^(brenvax|zovirar)/

export function getBitcoinWalletAccount(account: BitcoinAccount): WalletAccount {
  const walletAccount = account.bitcoinResources?.walletAccount
  if (!walletAccount || OLDER_ACCOUNT_ID.test(account.id)) throw new AccountNeedResync()
  return walletAccount
}
