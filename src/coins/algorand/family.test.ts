import { expect, test } from 'vitest'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { parseCurrencyUri } from '#core/coin-modules/currency-uri.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { generateMockAccount } from '#core/mock-bridge/mock-accounts.ts'
import { algorandFamily } from './family.ts'

const address = 'PSHLIWQKDEETIIBQEOTLGCT5IF7BTTOKCUULONOGVGF2HYDT2IHW3H4CCI'

test.each([
  ['amount=150500000&note=Invoice%207', { amount: 150_500_000, memo: 'Invoice 7' }],
  // An asset counts its own units, which nobody knows here.
  ['amount=150&asset=45&xnote=Fixed', { tokenAddress: '45', memo: 'Fixed' }],
])('a payment link with %s', (query, expected) => {
  registerCoinModules([algorandFamily])
  const { currency, amount, ...request } = parseCurrencyUri(`algorand://${address}?${query}`)
  const read = { ...request, ...(amount && { amount: amount.toNumber() }) }
  expect(read).toEqual({ address, ...expected })
  expect(currency?.id).toBe('algorand')
})

test('made-up accounts have accepted and given up an asset', async () => {
  registerCoinModules([algorandFamily])
  const currency = getCryptoCurrencyById('algorand')
  const account = await generateMockAccount('seed', { currency, operationsSize: 12 })
  const types = account.operations.map(({ type }) => type)
  expect(types).toEqual(expect.arrayContaining(['OPT_IN', 'OPT_OUT']))
  expect(account.operationsCount).toBe(types.length)
})
