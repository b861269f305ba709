import { z } from 'zod'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { askLcd } from '#core/generic-bridge/reading/cosmos-lcd.ts'
import type { CoinApiContext } from '#core/model/coin-api.ts'
import { getCosmosChain, getDenom } from '../config.ts'
import { getLcd } from './ask-node.ts'

/** The price may rise until a block takes the transaction. */
const MARGIN = 1.25

const readLivePrice = createAsyncCache(
  async (currencyId: string, lcd: string): Promise<BigNumber> => {
    const { path, member } = getCosmosChain(currencyId).livePrice ?? {
      path: '/cosmos/base/node/v1beta1/config',
      member: 'minimum_gas_price',
    }
    const answer: unknown = await askLcd(lcd, z.looseObject({}), path)
    const text = member
      .split('.')
      .reduce<unknown>(
        (part, name) => (part as Record<string, unknown> | undefined)?.[name],
        answer,
      )
    // A node may take several coins: "0.025uatom,0.1ibc/…".
    const prices = String(text ?? '').split(',')
    const own = prices.find(price => /^[\d.]+$/.test(price) || price.endsWith(getDenom(currencyId)))
    return new BigNumber(/^[\d.]+/.exec(own ?? '')?.[0] ?? 0)
  },
  undefined,
  { ttl: 10_000 },
)

/** Of a unit of gas, in the smallest unit. */
export async function getGasPrice(context: CoinApiContext): Promise<BigNumber> {
  const { currencyId, logger } = context
  const usual = new BigNumber(getCosmosChain(currencyId).gasPrice)
  try {
    const live = await readLivePrice(currencyId, await getLcd(context))
    return BigNumber.max(usual, live.times(MARGIN))
  } catch (error) {
    // What is too little is refused before it costs anything.
    logger('coin-cosmos', 'the node tells no gas price', error)
    return usual
  }
}
