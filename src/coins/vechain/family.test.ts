import { expect, it } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { fromAccountRaw, toAccountRaw } from '#core/accounts/account-raw.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { setCryptoAssetsStore } from '#core/crypto-assets/crypto-assets-store.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { vechainFamily } from './family.ts'
import { vtho } from './vtho.ts'

it('opens a stored account, and knows what pays its fees, while no service answers', async () => {
  registerCoinModules([vechainFamily])
  const never = () => new Promise<never>(() => {})
  setCryptoAssetsStore({
    findTokenById: never,
    findTokenByAddressInCurrency: never,
    getTokensSyncHash: never,
  })
  const currency = getCryptoCurrencyById('vechain')
  const raw = await toAccountRaw(makeTestAccount('0x1', { currency, feesCurrency: vtho }))
  expect(await fromAccountRaw(raw)).toMatchObject({ feesCurrency: vtho })
})
