import { bytesToHex } from '@noble/hashes/utils.js'
import { Address } from '@ton/core'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import type { TonChain } from './ton/chain.ts'
import { createNodeService } from './ton/node-service.ts'
import { usdt } from './ton/tokens.ts'
import { addressOf, publicKeyAt, tonApp } from './ton/ton-app.ts'

export const apps = [tonApp]
export const tokens = [usdt]

const accountAt = (index: number) => {
  const publicKey = publicKeyAt(splitDerivationPath(`44'/607'/0'/0'/${index}'/0'`))
  return { address: addressOf(publicKey), publicKey: bytesToHex(publicKey) }
}

/** The device's first account. */
export const owner = accountAt(0)

/** Somebody without an account on the chain so far. */
export const friend = accountAt(99).address

let chain: Promise<TonChain> | undefined

/** Its virtual machine takes a while to start, so it waits for the first question. */
export function openChain(): Promise<TonChain> {
  const owners = [owner, accountAt(1)].map(({ address }) => Address.parse(address))
  chain ??= import('./ton/chain.ts').then(({ startTonChain }) => startTonChain(owners))
  return chain
}

const node = createNodeService(openChain)
export const services = [node]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: { config_currency_ton: { status: { type: 'active' }, node: addressOf(node.name) } },
})

export const road: SandboxRoad = {
  currencyId: 'ton',
  recipient: friend,
  amount: '12.5',
  memo: 'Invoice 7',
}
