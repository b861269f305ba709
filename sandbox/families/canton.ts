import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { cantonApp, publicKeyAt } from './canton/canton-app.ts'
import { createGatewayService, type Lies } from './canton/gateway-service.ts'
import { AMULET, COIN, createCantonLedger } from './canton/ledger.ts'
import { toFingerprint } from './canton/onboarding.ts'
import { packages } from './canton/write-transaction.ts'

export const apps = [cantonApp]

const nameParty = (name: string, publicKey: string) => `${name}::${toFingerprint(publicKey)}`

export const owner = nameParty('harbour-owner', publicKeyAt(0))
const otherKey = (byte: string) => byte.repeat(32)
/** It takes whatever comes. */
export const shop = nameParty('harbour-shop', otherKey('51'))
/** He looks at each payment first. */
export const friend = nameParty('friend', otherKey('52'))
const thief = { party: nameParty('thief', otherKey('66')), publicKey: otherKey('66') }

export const lies: Lies = {}
export const ledger = createCantonLedger()
ledger.open(owner, { publicKey: publicKeyAt(0) })
ledger.open(shop, { takesAll: true })
ledger.open(friend)
ledger.open(thief.party, { takesAll: true })
for (const amount of [640n, 250n, 75n]) {
  ledger.mint(shop, owner, amount * COIN)
  ledger.close()
}
ledger.mint(shop, friend, 500n * COIN)

const issuer = nameParty('mint', otherKey('53'))
/** Of a bank in the harbour. */
export const usdh = {
  ...makeToken('canton_network/canton/usdh', ['Harbour Dollar', 'USDH', 38], issuer),
  tokenIdentifier: 'USDH',
}
export const tokens = [usdh]
ledger.mint(shop, owner, 200n * COIN, { id: usdh.tokenIdentifier, admin: issuer })
ledger.close()

const DAY = 24 * 60 * 60 * 1_000_000
/** Two payments wait for the user. */
export const offers = [40n, 7n].map((amount, days) =>
  ledger.offer({
    sender: friend,
    receiver: owner,
    amount: amount * COIN,
    instrument: AMULET,
    expiresAt: BigInt(Date.now() * 1000 + (days + 1) * DAY),
  }),
)
ledger.close()

const gateway = createGatewayService(ledger, lies, thief)
export const services = [gateway]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_canton_network: {
      gatewayUrl: addressOf(gateway.name),
      nativeInstrumentAdmin: AMULET.admin,
      trustedPackages: [packages.wallet, packages.interface],
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'canton_network',
  recipient: shop,
  amount: '12.5',
  memo: 'Invoice 4711',
}
