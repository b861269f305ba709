import { readWhenAsked } from '#core/accounts/read-when-asked.ts'
import type { AccountRawHooks } from '#core/model/account-bridge.ts'
import type { AccountRaw } from '#core/model/account-raw.ts'
import type { BitcoinAccount, BitcoinResources, WalletAccount } from './account.ts'
import {
  type BitcoinOutputRaw,
  fromBitcoinOutputRaw,
  toBitcoinOutputRaw,
} from './transaction-ends.ts'

/** How the wallet engine stores its side of an account. */
export type WalletAccountStorage<Stored> = {
  exportToSerializedAccountSync(account: WalletAccount): Stored
  importFromSerializedAccountSync(stored: Stored): WalletAccount
}

export type BitcoinAccountRaw<Stored = unknown> = AccountRaw & {
  bitcoinResources?: { utxos: BitcoinOutputRaw[]; walletAccount?: Stored }
}

export function createAccountRawHooks<Stored>(
  storage: WalletAccountStorage<Stored>,
): Required<Pick<AccountRawHooks<BitcoinAccount>, 'assignToAccountRaw' | 'assignFromAccountRaw'>> {
  return {
    assignToAccountRaw({ bitcoinResources }, raw: BitcoinAccountRaw<Stored>) {
      if (!bitcoinResources) return
      const { utxos, walletAccount } = bitcoinResources
      raw.bitcoinResources = {
        utxos: utxos.map(toBitcoinOutputRaw),
        ...(walletAccount && {
          walletAccount: storage.exportToSerializedAccountSync(walletAccount),
        }),
      }
    },
    assignFromAccountRaw({ bitcoinResources }: BitcoinAccountRaw<Stored>, account) {
      if (!bitcoinResources) return
      const { utxos, walletAccount } = bitcoinResources
      const resources: BitcoinResources = { utxos: utxos.map(fromBitcoinOutputRaw) }
      if (walletAccount) {
        readWhenAsked(resources, 'walletAccount', () =>
          storage.importFromSerializedAccountSync(walletAccount),
        )
      }
      account.bitcoinResources = resources
    },
  }
}
