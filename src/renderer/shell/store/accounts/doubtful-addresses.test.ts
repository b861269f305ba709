import { expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { createStore } from '../create-store.ts'
import { replaceAccounts } from './accounts.slice.ts'
import { confirmAddress, doubtAddresses, isAddressDoubtful } from './doubtful-addresses.slice.ts'

const on = (currencyId: string, address: string, seedIdentifier = 'words') =>
  makeTestAccount(address, { currency: getCryptoCurrencyById(currencyId), seedIdentifier })

test('a refused address is not given out by another account either', () => {
  const { dispatch, getState } = createStore()
  const [refused, sameAddress] = [on('ethereum', '0x1'), on('polygon', '0x1')]
  const [later, other] = [{ ...refused, freshAddress: '0x2' }, on('base', '0x2')]
  const listDoubtful = () =>
    [refused, sameAddress, later, other].map(one => isAddressDoubtful(getState(), one))
  dispatch(doubtAddresses([refused]))
  expect(listDoubtful()).toEqual([true, true, true, false])
  dispatch(confirmAddress(refused))
  expect(listDoubtful()).toEqual([false, false, false, false])
})

test('of several recovery phrases, each has to prove that it is not gone', () => {
  const { dispatch, getState } = createStore()
  const old = on('ethereum', '0x1', 'old words')
  const [base, bitcoin] = [on('base', '0x2'), on('bitcoin', 'bc1')]
  const listDoubtful = () => [old, base, bitcoin].map(one => isAddressDoubtful(getState(), one))
  const keep = (...seeds: string[]) =>
    dispatch(
      replaceAccounts([old, base, bitcoin, ...seeds.map(seed => on('ethereum', seed, seed))]),
    )

  dispatch(replaceAccounts([old]))
  dispatch(confirmAddress(old))
  keep()
  expect(listDoubtful()).toEqual([true, true, false])
  dispatch(confirmAddress(base))
  expect(listDoubtful()).toEqual([true, false, false])
  keep('newest words')
  expect(listDoubtful()).toEqual([true, true, false])
})
