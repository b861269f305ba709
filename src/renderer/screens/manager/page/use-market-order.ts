import { useEffect, useState } from 'react'
import { countervaluesHttpClient } from '#core/countervalues/countervalues-api.ts'
import { log } from '#core/log/log.ts'

/** Ids of the currencies, the largest market first. Without the service the apps keep their order. */
export function useMarketOrder(): string[] {
  const [ids, setIds] = useState<string[]>([])
  useEffect(() => {
    countervaluesHttpClient
      .fetchSupportedCryptos()
      .then(setIds, error => log('manager', 'the order of the market is unknown', error))
  }, [])
  return ids
}
