import { normalizeStructTag } from '@mysten/sui/utils'
import type { TokenCurrency } from '#core/currencies/currency.ts'
import { splitDerivationPath } from '#core/derivation/derivation-path.ts'
import type { FamilySettings, SandboxRoad } from '../family.ts'
import { SUI } from './sui/holdings.ts'
import { createNodeService } from './sui/node-service.ts'
import { addressAt, suiApp } from './sui/sui-app.ts'
import { createSuiChain } from './sui/sui-chain.ts'
import { bridgedUsdc, usdc } from './sui/tokens.ts'

export const apps = [suiApp]
export const tokens = [usdc, bridgedUsdc]

const accountAt = (index: number) => addressAt(splitDerivationPath(`44'/784'/${index}'/0'/0'`))

/** The device's first account. */
export const owner = accountAt(0)
/** Its second one, whose coins lie outside of any object. */
export const modernOwner = accountAt(1)
export const friend = accountAt(99)

export const chain = createSuiChain()
const sui = (amount: number) => ({ type: SUI, value: BigInt(amount * 1e9) })
const units = (amount: number, { contractAddress }: TokenCurrency) => ({
  type: normalizeStructTag(contractAddress),
  value: BigInt(amount * 1e6),
})
chain.pay(owner, sui(30))
chain.pay(owner, sui(12.5))
chain.pay(owner, units(250, usdc))
chain.pay(modernOwner, sui(5), true)
chain.close()

const node = createNodeService(chain)
export const services = [node]

export function settings(addressOf: (service: string) => string): FamilySettings {
  const grpcUrl = addressOf(node.name)
  return {
    config: {
      config_currency_sui: {
        status: { type: 'active' },
        node: { transport: 'grpc', grpcUrl, graphqlUrl: '' },
      },
    },
  }
}

export const road: SandboxRoad = { currencyId: 'sui', recipient: friend, amount: '12.5' }
