import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { createConcordiumChain } from './concordium/chain.ts'
import { concordiumApp, publicKeyAt } from './concordium/concordium-app.ts'
import { addressOfCredential, makeCredential } from './concordium/credentials.ts'
import { createIdentityApp } from './concordium/identity-app.ts'
import { createProxyService } from './concordium/proxy-service.ts'
import { createRelay } from './concordium/relay.ts'

export const apps = [concordiumApp]

const keyAt = (index: number) => publicKeyAt(splitDerivationPath(`44'/919'/${index}'/0'/0'`))
const addressOf = (seed: string) => addressOfCredential(makeCredential('', seed))

/** The device's first account. Its second key has none. */
export const owner = addressOf('owner')
export const friend = addressOf('friend')
/** Somebody who may not have the token. */
export const stranger = addressOf('stranger')

/** Only known people may have it. */
export const euro = makeToken('concordium/plt/harbour_euro', ['Harbour Euro', 'HEUR', 6], 'HEUR')
export const tokens = [euro]

const CCD = 1_000_000n
export const chain = createConcordiumChain(
  { [addressOf('exchange')]: 90_000_000n * CCD, [friend]: 20n * CCD, [stranger]: 5n * CCD },
  {
    [euro.contractAddress]: {
      decimals: 6,
      allowed: new Set([owner, friend]),
    },
  },
)
// It also wants the key of somebody else, so the device alone cannot pay from it.
chain.own(addressOf('shared'), keyAt(0), false)
chain.own(owner, keyAt(0))
chain.close()
for (const amount of [8_000n, 1_250n]) chain.receive(owner, amount * CCD)
chain.receive(owner, 250_000_000n, euro.contractAddress)
chain.reward(owner, 3_750_000n)

const relay = createRelay()
const proxy = createProxyService(chain)
export const identityApp = createIdentityApp()
export const services = [proxy, relay, identityApp.service]

export const settings = (addressOf: (service: string) => string): FamilySettings => {
  const relayUrl = addressOf(relay.name).replace(/^http/, 'ws')
  identityApp.useRelay(relayUrl)
  return {
    env: { WALLETCONNECT_PROJECT_ID: 'sandbox', WALLETCONNECT_RELAY_URL: relayUrl },
    config: {
      config_currency_concordium: { proxyUrl: addressOf(proxy.name), enableTokens: true },
    },
  }
}

export const road: SandboxRoad = {
  currencyId: 'concordium',
  recipient: friend,
  amount: '12.5',
  memo: 'Rechnung 4711 für Søren',
}
