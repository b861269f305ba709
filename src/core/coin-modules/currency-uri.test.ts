import { expect, test } from 'vitest'
import { evmFamily } from '#coins/evm/family.ts'
import { kaspaFamily } from '#coins/kaspa/family.ts'
import { solanaFamily } from '#coins/solana/family.ts'
import { tonFamily } from '#coins/ton/family.ts'
import { registerCoinModules } from './coin-module-registry.ts'
import { parseCurrencyUri } from './currency-uri.ts'

registerCoinModules([evmFamily, kaspaFamily, solanaFamily, tonFamily])

const PAYEE = '0xfb6916095ca1df60bb79Ce92cE3Ea74c37c5d359'
const TOKEN = '0x89205a3a3b2a69de6dbf7f01ed13b2108b2c43e7'
const BTC = '175tWpb8K1S7NmH4Zx6rewF9WQrcZv245W'

test.each([
  // BIP-21
  [`bitcoin:${BTC}`, 'bitcoin', BTC, {}],
  [
    `bitcoin:${BTC}?amount=20.3&label=Luke-Jr`,
    'bitcoin',
    BTC,
    { amount: '2030000000', label: 'Luke-Jr' },
  ],
  [
    `BITCOIN:${BTC}?amount=50&message=Donation%20for%20project%20xyz`,
    'bitcoin',
    BTC,
    { amount: '5000000000', message: 'Donation for project xyz' },
  ],
  [`bitcoin:${BTC}?amount=-1`, 'bitcoin', BTC, {}],
  [
    `bitcoin:${BTC}?somethingyoudontunderstand=50`,
    'bitcoin',
    BTC,
    { somethingyoudontunderstand: '50' },
  ],
  // EIP-681
  [`ethereum:${PAYEE}?value=2.014e18`, 'ethereum', PAYEE, { amount: '2014000000000000000' }],
  [
    `ethereum:pay-${PAYEE}@137?value=1&gas=21000&gasPrice=5e9`,
    'polygon',
    PAYEE,
    { amount: '1', userGasLimit: '21000', gasPrice: '5000000000' },
  ],
  [`polygon:${PAYEE}?amount=2`, 'polygon', PAYEE, { amount: '2000000000000000000' }],
  [
    `ethereum:${TOKEN}/transfer?address=${PAYEE}&uint256=1`,
    'ethereum',
    PAYEE,
    { uint256: '1', tokenAddress: TOKEN },
  ],
  // Solana Pay: the amount counts tokens
  [
    'solana:mvines?amount=0.01&spl-token=EPjF',
    'solana',
    'mvines',
    { 'spl-token': 'EPjF', tokenAddress: 'EPjF' },
  ],
  ['kaspa:qqkqkzjvr7zwxxmjxjkmxx', 'kaspa', 'kaspa:qqkqkzjvr7zwxxmjxjkmxx', {}],
  [
    'ripple:rExchange?amount=2.5&dt=0',
    'ripple',
    'rExchange',
    { amount: '2500000', dt: '0', memo: '0' },
  ],
  [
    'ton://transfer/UQB3-9?amount=1500000000&text=Invoice%207',
    'ton',
    'UQB3-9',
    { amount: '1500000000', memo: 'Invoice 7' },
  ],
  [
    'ton://transfer/UQB3-9?amount=5&jetton=EQCx',
    'ton',
    'UQB3-9',
    { jetton: 'EQCx', tokenAddress: 'EQCx' },
  ],
  ['rExchange?dt=4294967296', undefined, 'rExchange', { memo: '4294967296' }],
  ['xrpl:rExchange?dt=7', undefined, 'rExchange', { memo: '7' }],
  // no payment request
  [BTC, undefined, BTC, {}],
  [`elsewhere:${BTC}?amount=1`, undefined, BTC, {}],
  ['party::1220ab', undefined, 'party::1220ab', {}],
])('%s', (text, currencyId, address, others) => {
  const { currency, ...rest } = parseCurrencyUri(text)
  const texts = Object.fromEntries(Object.entries(rest).map(([key, value]) => [key, String(value)]))
  expect([currency?.id, texts]).toEqual([currencyId, { address, ...others }])
})

test('a request with a demand that nobody here knows is not paid', () => {
  for (const request of [
    `bitcoin:${BTC}?req-somethingyoudontunderstand=50`,
    `ethereum:${TOKEN}/approve?address=${PAYEE}&uint256=1`,
    'ton://transfer/UQB3-9?amount=1&bin=te6cck',
  ]) {
    expect(parseCurrencyUri(request)).toEqual({ address: request, isUnknownRequest: true })
  }
})
