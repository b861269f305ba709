import { bytesToHex } from '@noble/hashes/utils.js'
import { deriveAddress, encodeAccountID } from 'xrpl'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { createXrpLedger } from './xrp/ledger.ts'
import { createNodeService } from './xrp/node-service.ts'
import { publicKeyAt, xrpApp } from './xrp/xrp-app.ts'

/** An exchange: it tells its customers apart by their tags. */
export const exchange = encodeAccountID(Buffer.alloc(20, 'exchange'))

export const ledger = createXrpLedger()
const owner = deriveAddress(bytesToHex(publicKeyAt(splitDerivationPath("44'/144'/0'/0/0"))))
for (const drops of [250_000_000n, 40_000_000n, 1_500_000n]) ledger.pay(owner, drops)
ledger.pay(exchange, 1_000_000_000n)
ledger.requireTag(exchange)
ledger.close()

export const apps = [xrpApp]

const node = createNodeService(ledger)
export const services = [node]

export function settings(addressOf: (service: string) => string): FamilySettings {
  return { config: { config_currency_ripple: { node: addressOf(node.name) } } }
}

export const road: SandboxRoad = {
  currencyId: 'ripple',
  recipient: exchange,
  amount: '12.5',
  memo: '4294967295',
}
