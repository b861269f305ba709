import { BigNumber } from '#core/amounts/big-number.ts'
import { type EvmCurrencyConfig, hasGasTracker } from '../config.ts'
import { GasTrackerMisuseError, NoGasTrackerError } from '../errors.ts'
import type { FeeData, GasOptions } from '../transaction.ts'
import { askExplorer } from './explorer-service.ts'

/** Which chains the tracker knows, and whether it has EIP-1559 prices for them. */
export const GAS_TRACKER_COMPATIBILITY: Readonly<Record<string, { eip1559: boolean }>> = {
  avax: { eip1559: false },
  bnb: { eip1559: false },
  eth: { eip1559: true },
  etc: { eip1559: false },
  matic: { eip1559: true },
  matic_amoy: { eip1559: true },
  eth_sepolia: { eip1559: true },
  eth_hoodi: { eip1559: true },
}

const BASE_FEE_MULTIPLIER = 1.6

export type GasTracker = {
  getGasOptions(request: {
    config: EvmCurrencyConfig
    options: { useEIP1559: boolean; overrideGasTracker?: EvmCurrencyConfig['gasTracker'] }
  }): Promise<GasOptions>
}

export const talisoGasTracker: GasTracker = {
  async getGasOptions({ config, options: { useEIP1559, overrideGasTracker } }) {
    const tracker = overrideGasTracker ?? config.gasTracker
    if (tracker?.type !== 'taliso') throw new GasTrackerMisuseError()
    const row = GAS_TRACKER_COMPATIBILITY[tracker.explorerId]
    if (!row) throw new NoGasTrackerError(`No gas tracker found for ${config.name}`)
    const isEip1559 = useEIP1559 && row.eip1559
    const barometer = await askBarometer(config, tracker.explorerId, isEip1559)
    const toOption = isEip1559 ? readTip(config, barometer) : readPrice
    const { low, medium, high } = barometer
    return { slow: toOption(low), medium: toOption(medium), fast: toOption(high) }
  },
}

export function getGasTracker(config: EvmCurrencyConfig): GasTracker | undefined {
  return hasGasTracker(config) ? talisoGasTracker : undefined
}

type Barometer = Record<'low' | 'medium' | 'high' | 'next_base', BigNumber>

async function askBarometer(
  config: EvmCurrencyConfig,
  explorerId: string,
  isEip1559: boolean,
): Promise<Barometer> {
  const params = isEip1559 ? { display: 'eip1559' } : undefined
  const path = 'gastracker/barometer'
  const answer = await askExplorer<Record<string, unknown>>(config, explorerId, path, { params })
  const read = (name: keyof Barometer) => {
    const value = new BigNumber(String(answer[name])).integerValue(BigNumber.ROUND_HALF_UP)
    if (value.isFinite() && value.gte(0)) return value
    throw new Error(`The gas tracker gave "${answer[name]}" for ${name}`)
  }
  return {
    low: read('low'),
    medium: read('medium'),
    high: read('high'),
    next_base: isEip1559 ? read('next_base') : new BigNumber(0),
  }
}

function readPrice(gasPrice: BigNumber): FeeData {
  return { gasPrice, maxFeePerGas: null, maxPriorityFeePerGas: null, nextBaseFee: null }
}

function readTip(
  { eip1559BaseFeeMultiplier = BASE_FEE_MULTIPLIER }: EvmCurrencyConfig,
  { next_base: nextBaseFee }: Barometer,
) {
  const highestBase = nextBaseFee.times(eip1559BaseFeeMultiplier)
  return (maxPriorityFeePerGas: BigNumber): FeeData => ({
    gasPrice: null,
    maxFeePerGas: highestBase.plus(maxPriorityFeePerGas).integerValue(BigNumber.ROUND_HALF_UP),
    maxPriorityFeePerGas,
    nextBaseFee,
  })
}
