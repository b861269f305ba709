import { expect, it, vi } from 'vitest'
import { BigNumber } from '#core/amounts/big-number.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { CoinApi } from '#core/model/coin-api.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import { getLocalCoinApi, loadCoinModulePart, registerCoinModules } from './coin-module-registry.ts'
import { buildFamilyMemoPatch, readFamilyMemo } from './family-memo.ts'
import { sendFeatures } from './send-features.ts'
import { getCurrencyFamily, listSupportedCryptoCurrencies } from './supported-currencies.ts'

function makeModule(fields: Partial<CoinModuleDescriptor>): CoinModuleDescriptor {
  const notNeeded = () => Promise.reject(new Error('not needed'))
  return {
    family: '',
    currencyIds: [],
    loadTransaction: notNeeded,
    loadSetup: notNeeded,
    ...fields,
  }
}

const bitcoin = getCryptoCurrencyById('bitcoin')
const ripple = getCryptoCurrencyById('ripple')

it('loads a part once, and again after a failure', async () => {
  const api = {} as CoinApi
  const loadLocalApi = vi.fn().mockRejectedValueOnce(new Error('offline')).mockResolvedValue(api)
  registerCoinModules([makeModule({ family: 'xrp', currencyIds: ['ripple'], loadLocalApi })])
  await expect(getLocalCoinApi('ripple')).rejects.toThrow('offline')
  expect(await Promise.all([getLocalCoinApi('ripple'), getLocalCoinApi('xrp')])).toEqual([api, api])
  expect(loadLocalApi).toHaveBeenCalledTimes(2)
  expect(await loadCoinModulePart('xrp', 'loadSigner')).toBeUndefined()
  await expect(loadCoinModulePart('none', 'loadSigner')).rejects.toThrow('"none"')
})

it('refuses a currency that two families claim', () => {
  const families = ['one', 'other'].map(family => makeModule({ family, currencyIds: ['zcash'] }))
  expect(() => registerCoinModules(families)).toThrow('"zcash" belongs to "one" and to "other"')
})

it('asks the family that serves a currency, whatever the currency says', () => {
  registerCoinModules([
    makeModule({
      family: 'own',
      currencyIds: ['bitcoin'],
      sendFeatures: { memo: { type: 'tag', maxValue: 9 } },
      memo: { write: value => ({ tag: value || null }), read: ({ tag }) => tag },
    }),
  ])
  expect(getCurrencyFamily(bitcoin)).toBe('own')
  expect(listSupportedCryptoCurrencies()).toEqual(expect.arrayContaining([bitcoin, ripple]))
  expect(sendFeatures.getMemoMaxValue(bitcoin)).toBe(9)
  expect([sendFeatures.hasMemo(ripple), sendFeatures.canSendMax(ripple)]).toEqual([false, true])

  const transaction = { family: 'own', amount: new BigNumber(1), recipient: '' }
  expect(buildFamilyMemoPatch('own', '', null, transaction)).toEqual({ tag: null })
  for (const family of ['own', 'without a place of its own']) {
    const patch = buildFamilyMemoPatch(family, 'hello', null, transaction)
    expect(readFamilyMemo({ ...transaction, family, ...patch })).toBe('hello')
  }
})
