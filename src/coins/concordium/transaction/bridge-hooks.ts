import { decodeAccountId } from '#core/accounts/account-id.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { tokensByAddress } from '#core/generic-bridge/token-hooks.ts'
import type { Account } from '#core/model/account.ts'
import type { GenericBridgeHooks } from '#core/model/coin-api.ts'
import {
  type ConcordiumAccount,
  getConcordiumResources,
  makeConcordiumResources,
} from '../account.ts'
import { isSameAccount } from '../address.ts'
import { readConfig } from '../config.ts'
import { fetchAccountsOfKey } from '../node/proxy.ts'
import type { ConcordiumTransaction } from '../transaction.ts'
import { LIFETIME } from './craft-transaction.ts'

export const concordiumBridgeHooks = (currency: CryptoCurrency): GenericBridgeHooks => ({
  modes: {},
  ...(readConfig(currency.id).enableTokens && tokensByAddress(currency.id)),
  // The account's id holds the key, which is there before the account.
  accountIdFromPublicKey: true,
  signatureLifetime: LIFETIME * 1000,
  addressLookup: {
    async getAddresses({ publicKey, currency }) {
      const [first = publicKey] = await fetchAccountsOfKey(currency.id, publicKey)
      return [first]
    },
    /** The proxy may have named somebody else's account before: it must say the same again. */
    async keyControlsAccount(publicKey, { id, freshAddress, currency }) {
      if (publicKey !== decodeAccountId(id).xpubOrAddress) return false
      const accounts = await fetchAccountsOfKey(currency.id, publicKey)
      return accounts.some(address => isSameAccount(address, freshAddress))
    },
  },
  buildAccountShape(account, info) {
    const isOnboarded = info.type === 'concordium'
    const known = account && getConcordiumResources(account)
    const shape: Partial<ConcordiumAccount> = {
      // An account that has had nothing yet is one all the same.
      used: isOnboarded,
      ...(isOnboarded && { freshAddress: String(info.address) }),
      ...(account && {
        concordiumResources: makeConcordiumResources({
          ...known,
          publicKey: decodeAccountId(account.id).xpubOrAddress,
          isOnboarded,
        }),
      }),
    }
    return shape as Partial<Account>
  },
  getDeviceSignOptions: transaction => {
    const { fees } = transaction as ConcordiumTransaction
    return fees ? { maxFee: BigInt(fees.toFixed()) } : undefined
  },
})
