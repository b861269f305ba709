import { bytesToHex } from '@noble/hashes/utils.js'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { hashOf } from '../services/hash.ts'
import { rootKey } from './internet_computer/certificates.ts'
import { createGovernance, neuronAccount, subaccountOf } from './internet_computer/governance.ts'
import { icpApp, principalAt } from './internet_computer/icp-app.ts'
import { accountOf, createLedger } from './internet_computer/ledger.ts'
import { createReplica } from './internet_computer/replica.ts'

const ICP = 100_000_000n

export const apps = [icpApp]

export const ledger = createLedger()
export const governance = createGovernance(ledger)

/** The device's first account. */
export const owner = principalAt(splitDerivationPath("44'/223'/0'/0/0"))
const address = accountOf(owner)
/** Somebody without an account so far. */
export const friend = accountOf(principalAt(splitDerivationPath("44'/223'/9'/0/0")))
const exchange = accountOf(principalAt(splitDerivationPath("44'/223'/8'/0/0")))

ledger.pay('mint', exchange, 900_000n * ICP, { daysAgo: 400 })
ledger.pay(exchange, address, 180n * ICP, { memo: 7_001n, daysAgo: 200 })
ledger.pay(exchange, address, 45n * ICP, { daysAgo: 90 })
// It is listed for the one who carries it out, too.
ledger.pay(exchange, friend, 3n * ICP, { daysAgo: 80, spender: address })
// It was staked in another wallet, and votes.
const nonce = BigInt(`0x${hashOf('neuron').slice(0, 12)}`)
const stake = neuronAccount(subaccountOf(owner, nonce))
ledger.pay(address, stake, 25n * ICP, { memo: nonce, daysAgo: 60 })
governance.stake(owner, nonce, {
  maturity: 340_000_000n,
  dissolveState: { DissolveDelaySeconds: 180n * 86_400n },
  followees: new Map([[4, [{ id: 27n }]]]),
})

const gateway = createReplica({ ...ledger.programs, governance: governance.program })
export const services = [gateway]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_internet_computer: {
      node: addressOf(gateway.name),
      rootKey: bytesToHex(rootKey),
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'internet_computer',
  recipient: friend,
  amount: '12.5',
  memo: '18446744073709551615',
}
