import { useEffect, useState } from 'react'
import { readEvmConfig } from '#coins/evm/config.ts'
import { getGasTracker } from '#coins/evm/node/gas-tracker.ts'
import { type EvmTransaction, type GasOptions, TransactionType } from '#coins/evm/transaction.ts'
import type { CryptoCurrency } from '#core/currencies/currency.ts'
import { toError } from '#core/errors/typed-error.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import { log } from '#core/log/log.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'

const MINUTE = 60_000

/** What the network asks at present, for each speed. Without a gas tracker there is nothing. */
export function useGasOptions(
  { id, blockAvgTime }: CryptoCurrency,
  type: EvmTransaction['type'],
): { gasOptions: GasOptions | undefined; isLoading: boolean } {
  const [gasOptions, setGasOptions] = useState<GasOptions>()
  const [isLoading, setLoading] = useState(true)
  const useEIP1559 = type === TransactionType.eip1559
  const interval = blockAvgTime ? blockAvgTime * 1000 : MINUTE

  useEffect(() => {
    let isLate = false
    let isAsking = false
    async function load() {
      // A slow answer would take the place of a newer one.
      if (isAsking) return
      isAsking = true
      tryPausedServices()
      try {
        const found = await askGasTracker(id, useEIP1559)
        if (!isLate) {
          setGasOptions(found)
          setLoading(false)
        }
      } catch (error) {
        log('SendAmountFields/index', toError(error).message)
      }
      isAsking = false
    }
    void load()
    const timer = setInterval(load, interval)
    return () => {
      isLate = true
      clearInterval(timer)
    }
  }, [id, useEIP1559, interval])

  return { gasOptions, isLoading }
}

async function askGasTracker(currencyId: string, useEIP1559: boolean) {
  const config = await readEvmConfig(createCoinApiContext(currencyId))
  return getGasTracker(config)?.getGasOptions({ config, options: { useEIP1559 } })
}
