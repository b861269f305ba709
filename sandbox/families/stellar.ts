import type { FamilySettings, SandboxRoad } from '../family.ts'
import { makeToken } from '../make-token.ts'
import { createStellarChain } from './stellar/chain.ts'
import { createHorizonService } from './stellar/horizon-service.ts'
import { addressAt, stellarApp } from './stellar/stellar-app.ts'

export const apps = [stellarApp]
export const chain = createStellarChain()

const issue = (name: string, ticker: string) => ({
  ...makeToken(
    `stellar/asset/${ticker}:${chain.bankAddress}`.toLowerCase(),
    [name, ticker, 7],
    chain.bankAddress,
  ),
  tokenIdentifier: ticker,
})

export const usdc = issue('USD Coin', 'USDC')
export const aqua = issue('Harbour Aqua', 'AQUA')
export const yieldToken = issue('Harbour Yield', 'yieldHRB')
export const tokens = [usdc, aqua, yieldToken]

/** An exchange: it tells its customers apart by their memos. */
export const exchange = addressAt(98)
/** Somebody without an account so far. */
export const friend = addressAt(99)

const owner = addressAt(0)
chain.pay(exchange, '1000000')
chain.change(exchange, { needsMemo: true })
chain.pay(exchange, '1000', usdc.ticker)
chain.pay(owner, '420')
chain.close()
chain.pay(owner, '35.5')
chain.pay(owner, '250', usdc.ticker)
chain.pay(addressAt(1), '20')
chain.close()

const horizon = createHorizonService(chain)
export const services = [horizon]

export const settings = (addressOf: (service: string) => string): FamilySettings => ({
  config: {
    config_currency_stellar: {
      status: { type: 'active' },
      explorer: { url: addressOf(horizon.name), fetchLimit: 100 },
    },
  },
})

export const road: SandboxRoad = {
  currencyId: 'stellar',
  recipient: exchange,
  amount: '12.5',
  memo: 'Customer 4711',
}
