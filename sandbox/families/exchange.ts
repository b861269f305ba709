import type { DescribeAssets, FamilySettings } from '../family.ts'
import { exchangeApp } from './exchange/exchange-app.ts'
import { describePartners } from './exchange/providers.ts'
import { rampService, swapService } from './exchange/swap-service.ts'

// No coin family, but it brings the same: an app for the device, and services around it.

export const apps = [exchangeApp]
export const services = [swapService, rampService]

export const describe: DescribeAssets = (collection, query) =>
  collection === 'partners' ? describePartners(query) : []

export function settings(addressOf: (service: string) => string): FamilySettings {
  const ramp = addressOf(rampService.name)
  return {
    env: {
      SWAP_API_BASE: `${addressOf(swapService.name)}/v5`,
      BUY_API_BASE: `${ramp}/buy`,
      SELL_API_BASE: `${ramp}/sell`,
    },
  }
}
