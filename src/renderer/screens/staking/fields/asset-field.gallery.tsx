import { useState } from 'react'
import { Provider } from 'react-redux'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { makeEmptyTokenAccount } from '#core/accounts/token-accounts.ts'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { AssetField } from './asset-field.tsx'

const currency = getCryptoCurrencyById('algorand')

const makeAsset = (contractAddress: string, name: string, ticker: string): TokenCurrency => ({
  type: 'TokenCurrency',
  id: `algorand/asa/${contractAddress}`,
  name,
  ticker,
  units: [{ name, code: ticker, magnitude: 6 }],
  contractAddress,
  parentCurrencyId: currency.id,
  tokenType: 'asa',
})
const held = makeAsset('31566704', 'USD Coin', 'USDC')
const tokens = [held, makeAsset('2', 'Harbour', 'HRB'), makeAsset('3', 'Nord Yield', 'NYD')]

const owner = makeTestAccount('OWNER', { currency })
const account = { ...owner, subAccounts: [makeEmptyTokenAccount(owner, held)] }

/** What the account has already cannot be chosen. */
export function Assets() {
  const [chosen, choose] = useState<TokenCurrency>()
  const [store] = useState(() => {
    const store = createStore()
    const pages = { pages: [{ tokens, pagination: {} }], pageParams: [undefined] }
    const query = { networkFamily: currency.family }
    void store.dispatch(calApi.util.upsertQueryData('getTokensData', query, pages))
    for (const token of tokens) {
      const address = { contract_address: token.contractAddress, network: currency.id }
      void store.dispatch(
        calApi.util.upsertQueryData('findTokenByAddressInCurrency', address, token),
      )
    }
    return store
  })
  return (
    <Provider store={store}>
      <div className="w-400">
        <AssetField
          account={account}
          label="Asset to add"
          placeholder="Choose an asset"
          chosen={chosen ?? {}}
          onChoose={choose}
          describe={({ contractAddress }) => `Asset ID ${contractAddress}`}
        />
      </div>
    </Provider>
  )
}
