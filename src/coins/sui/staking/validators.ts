import { createAsyncCache } from '#core/async/async-cache.ts'
import type { CoinApiContext, Validator } from '#core/model/coin-api.ts'
import { askSuiNode, type SuiStakingPool } from '../node/sui-node.ts'
import {
  fetchExchangeRates,
  getRateKey,
  type SuiExchangeRate,
  withFirstPrice,
} from './exchange-rates.ts'

/** An epoch lasts about a day. */
const EPOCHS_COMPARED = 30n
const EPOCHS_PER_YEAR = 365

/** All accounts share the list, which changes once a day. */
export const getValidators = createAsyncCache(
  fetchValidators,
  ({ currencyId }: CoinApiContext) => currencyId,
  { ttl: 30 * 60 * 1000 },
)

function fetchValidators(context: CoinApiContext): Promise<Validator[]> {
  return askSuiNode(context, async node => {
    const { epoch, validators } = await node.getSystemState()
    const getPastRate = ({ activationEpoch, exchangeRatesId }: SuiStakingPool) => {
      const compared = epoch - EPOCHS_COMPARED
      return {
        table: exchangeRatesId,
        epoch: compared > activationEpoch ? compared : activationEpoch,
      }
    }
    const wanted = validators.map(({ pool }) => getPastRate(pool))
    const rates = await fetchExchangeRates(node, 'validator-apy', wanted)
    return validators.map(validator => {
      const { suiAddress, name, description, imageUrl, projectUrl, pool } = validator
      const past = getPastRate(pool)
      const rate = rates.get(getRateKey(past))
      return {
        address: suiAddress,
        name,
        description,
        url: projectUrl,
        logo: imageUrl,
        balance: pool.suiAmount,
        commissionRate: String(validator.commissionRate / 10_000),
        apy: rate ? computeApy(rate, pool, Number(epoch - past.epoch)) : 0,
      }
    })
  })
}

/** As a fraction per year; 0 where it cannot be told. */
export function computeApy(then: SuiExchangeRate, now: SuiExchangeRate, epochs: number): number {
  const past = withFirstPrice(then)
  if (epochs <= 0 || !past.suiAmount || !past.poolTokenAmount || !now.poolTokenAmount) return 0
  const toPrice = ({ suiAmount, poolTokenAmount }: SuiExchangeRate) =>
    (suiAmount * 10n ** 18n) / poolTokenAmount
  if (toPrice(past) === 0n) return 0
  const growth = Number((toPrice(now) * 10n ** 9n) / toPrice(past)) / 1e9
  const apy = growth ** (EPOCHS_PER_YEAR / epochs) - 1
  return Number.isFinite(apy) ? Math.max(0, apy) : 0
}
