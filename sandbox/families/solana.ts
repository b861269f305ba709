import { address } from '@solana/kit'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { jsonService } from '../service.ts'
import { createMetadata } from './solana/description-services.ts'
import type { SolanaMachine } from './solana/machine.ts'
import { createNodeService } from './solana/node-service.ts'
import { addressAt, solanaApp } from './solana/solana-app.ts'
import { bonk, toll, usdc } from './solana/tokens.ts'

export { describe } from './solana/description-services.ts'

export const apps = [solanaApp]
export const tokens = [usdc, bonk, toll]

/** The device's first account. */
export const owner = addressAt(splitDerivationPath("44'/501'/0'"))

/** Somebody without an account on the chain so far. */
export const friend = addressAt(splitDerivationPath("44'/501'/99'"))

let machine: Promise<SolanaMachine> | undefined

/** Its virtual machine does not exist for every system, so nothing else waits for it. */
export function openMachine(): Promise<SolanaMachine> {
  machine ??= import('./solana/start-chain.ts').then(({ startChain }) => startChain(address(owner)))
  return machine
}

export const metadata = createMetadata(openMachine)

const node = createNodeService(openMachine)

/** Its one validator, and what staking with it brings in a year. */
const directory = jsonService('solana-validators', {
  '/list': async () => [
    {
      vote_account: await findValidator(),
      name: 'Sandbox Validator',
      active_stake: 4_000_000_000_000,
      commission: 5,
      total_score: 9,
    },
  ],
  '/yields': async () => [{ address: await findValidator(), delegator_apy: 0.068 }],
})

const findValidator = async () => (await import('./solana/start-chain.ts')).getValidator()

export const services = [node, directory]

export function settings(addressOf: (service: string) => string): FamilySettings {
  const validators = addressOf(directory.name)
  return {
    env: {
      API_SOLANA_PROXY: addressOf(node.name),
      SOLANA_VALIDATORS_APP_BASE_URL: `${validators}/list`,
      SOLANA_VALIDATORS_SUMMARY_BASE_URL: `${validators}/yields`,
    },
    config: {
      config_currency_solana: {
        status: { type: 'active' },
        token2022Enabled: true,
        validatorsUrl: `${validators}/list`,
      },
    },
  }
}

export const road: SandboxRoad = {
  currencyId: 'solana',
  recipient: friend,
  amount: '1.25',
  memo: 'Invoice 7',
}
