import { expect, test, vi } from 'vitest'
import { KovaConfig } from '#core/config/kova-config.ts'
import { createChain } from '#sandbox/families/bitcoin/chain/chain.ts'
import { getChainRules } from '#sandbox/families/bitcoin/chain/chain-rules.ts'
import { serveTestExplorer } from '../testing/test-explorer.ts'
import { addressAt, listCoins, signSpending } from '../testing/test-wallet.ts'
import { getExplorer } from './currency-explorer.ts'
import { getNetworkInfo } from './network-info.ts'

const chain = createChain(getChainRules('bitcoin'))
serveTestExplorer(() => chain)

test('a payment is sent once, and its coins are spent from the next block on', async () => {
  const explorer = getExplorer('bitcoin')
  const id = chain.pay([{ address: addressAt(0, 0), amount: 100_000n }])
  const [coin] = listCoins(chain, 1)
  if (!coin) throw new Error('no coin')
  const hex = signSpending(chain, coin, [{ address: addressAt(0, 1), amount: 90_000n }])
  const sent = await explorer.broadcastTx(hex)
  expect(await explorer.getTxHex(sent)).toBe(hex)
  await expect(explorer.broadcastTx(hex)).rejects.toThrow('known already')

  expect((await explorer.fetchUtxoTx(id)).outputs[0]?.spent_at_height).toBeUndefined()
  chain.mine()
  expect((await explorer.fetchUtxoTx(id)).outputs[0]?.spent_at_height).toBe(1)
  await expect(explorer.fetchUtxoTx('none')).rejects.toMatchObject({ name: 'TalisoAPI4xx' })
})

test('an amount beyond what plain numbers hold keeps all its digits', async () => {
  const block = '{"height":1,"hash":"b","time":""}'
  const output = '{"output_index":0,"value":12345678901234567}'
  const text = `{"id":"A1","block":${block},"inputs":[],"outputs":[${output}]}`
  const answering = vi.spyOn(globalThis, 'fetch').mockResolvedValue(new Response(text))
  const transaction = getExplorer('bitcoin').fetchUtxoTx('a1')
  expect(await transaction.finally(() => answering.mockRestore())).toMatchObject({
    id: 'a1',
    outputs: [{ value: '12345678901234567' }],
  })
})

test('fees come in satoshis per virtual byte', async () => {
  const { feeItems, relayFeePerByte } = await getNetworkInfo('bitcoin')
  expect(feeItems.items.map(({ speed, feePerByte }) => `${speed} ${feePerByte}`)).toEqual([
    'fast 12',
    'medium 6',
    'slow 3',
  ])
  expect([feeItems.defaultFeePerByte.toFixed(), relayFeePerByte.toFixed()]).toEqual(['6', '1'])
})

test('a client stays while the configuration does', () => {
  const explorer = getExplorer('bitcoin')
  expect(getExplorer('bitcoin')).toBe(explorer)
  const config = { explorer: { url: 'http://other.test', batchSize: 50 }, explorerId: 'btc' }
  KovaConfig.setAllOverrides({ config_currency_bitcoin: config })
  expect(getExplorer('bitcoin')).toMatchObject({
    baseUrl: 'http://other.test/blockchain/v4/btc',
    batchSize: 50,
  })
  KovaConfig.setAllOverrides({ config_currency_bitcoin: { explorer: {} } })
  expect(() => getExplorer('bitcoin')).toThrow('no explorer is configured for bitcoin')
})
