import { bytesToHex } from '@noble/hashes/utils.js'
import { HEDERA_ESTIMATION_RECIPIENT } from '#coins/hedera/config.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { BANK, createHederaChain } from './hedera/chain.ts'
import { hederaApp, publicKeyAt } from './hedera/hedera-app.ts'
import { createMirrorService } from './hedera/mirror-service.ts'
import { createNodeService } from './hedera/node-service.ts'
import { toEvmAddress } from './hedera/state.ts'

export const apps = [hederaApp]

export const usdc = makeToken(
  'hedera/hts/usd_coin_0.0.456858',
  ['USD Coin', 'USDC', 6],
  '0.0.456858',
)
export const reef = makeToken(
  'hedera/hts/reef_0.0.731861',
  ['Harbour Reef', 'REEF', 8],
  '0.0.731861',
)
/** Its issuer takes coins for each payment. */
export const ferry = makeToken(
  'hedera/hts/ferry_0.0.900100',
  ['Harbour Ferry', 'FERRY', 2],
  '0.0.900100',
)
/** It lives in a contract. */
export const wave = makeToken(
  'hedera/erc20/wave',
  ['Harbour Wave', 'WAVE', 6],
  '0xb1f616b8134f602c3bb465fb5b5e6565ccad37ed',
)
export const tokens = [usdc, reef, ferry, wave]

const rules = new Map([
  [usdc.contractAddress, { symbol: 'USDC', decimals: 6, treasury: BANK }],
  [reef.contractAddress, { symbol: 'REEF', decimals: 8, treasury: BANK }],
  [
    ferry.contractAddress,
    {
      symbol: 'FERRY',
      decimals: 2,
      treasury: BANK,
      fee: { amount: 2n * 10n ** 8n, collector: BANK },
    },
  ],
])

export const chain = createHederaChain(rules)
export const owner = '0.0.1234567'
/** It has accepted the dollar, and takes nothing else. */
export const friend = '0.0.2345678'
/** Somebody who takes all that comes. */
export const shop = '0.0.3456789'
/** Contracts know it by another address than that of its number. */
export const aliased = '0.0.4567890'

const HBAR = 10n ** 8n
chain.open(owner, { key: bytesToHex(publicKeyAt(0)) })
chain.open(friend)
chain.open(HEDERA_ESTIMATION_RECIPIENT)
chain.open(shop, { freeTokens: -1 })
chain.open(aliased, { evmAddress: `0x${'c0de'.repeat(10)}` })
chain.pay(owner, 4200n * HBAR)
chain.pay(friend, 15n * HBAR)
chain.pay(friend, 10_000_000n, usdc.contractAddress)
chain.close()
chain.pay(owner, 250n * HBAR)
chain.pay(owner, 380_500_000n, usdc.contractAddress)
chain.pay(owner, 50_000n, ferry.contractAddress)
chain.payContractToken({
  contract: wave.contractAddress,
  to: toEvmAddress(owner),
  amount: 75_000_000n,
})
chain.close()

const mirror = createMirrorService(chain, rules)
const node = createNodeService(chain)
export const services = [mirror, node]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  env: { API_HEDERA_MIRROR: addressOf(mirror.name) },
  config: { config_currency_hedera: { nodeUrl: addressOf(node.name) } },
})

export const road: SandboxRoad = {
  currencyId: 'hedera',
  recipient: friend,
  amount: '12.5',
  memo: 'Customer 4711',
}
