import { Wallet } from 'ethers'
import { afterAll, beforeAll, vi } from 'vitest'
import { mergeConfig } from '#core/config/merge-config.ts'
import { findChain } from '#sandbox/families/evm/chain/find-chain.ts'
import { services, settings } from '#sandbox/families/evm.ts'
import { configDefaults } from '../chains.ts'
import type { EvmCurrencyConfig } from '../config.ts'

const HOST = 'http://evm.test'

/** All requests that were sent since the start of the test file, by service and path. */
export const requests: string[] = []

/** Lets the wallet's requests reach the sandbox's EVM chains, without ports between them. */
export function serveTestChains(): void {
  beforeAll(() => vi.stubGlobal('fetch', answer))
  afterAll(() => void vi.unstubAllGlobals())
}

async function answer(input: RequestInfo | URL, init?: RequestInit): Promise<Response> {
  const url = new URL(input instanceof Request ? input.url : input)
  const [, name = '', ...path] = url.pathname.split('/')
  requests.push(`${name}/${path.join('/')}`)
  const service = services.find(one => one.name === name)
  if (!service || url.origin !== HOST) throw new Error(`no ${url} in the sandbox`)
  return service.answer(new Request(`${HOST}/${path.join('/')}${url.search}`, init))
}

/** Of "ethereum", "base" or "monad". */
export function getTestConfig(currencyId: string, changes: object = {}): EvmCurrencyConfig {
  const key = `config_currency_${currencyId}`
  const { config, env } = settings(service => `${HOST}/${service}`)
  const served = mergeConfig(configDefaults[key], config?.[key])
  const own = { talisoExplorerUri: env?.EXPLORER, ...changes }
  return mergeConfig(served, own) as EvmCurrencyConfig
}

/** A new account that holds so many wei. */
export async function openTestAccount(currencyId: string, value: bigint): Promise<Wallet> {
  const wallet = new Wallet(Wallet.createRandom().privateKey)
  const chain = await findChain(currencyId)
  await chain.pay({ to: wallet.address, value })
  await chain.mine()
  return wallet
}
