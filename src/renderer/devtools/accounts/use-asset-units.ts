import { useEffect, useState } from 'react'
import { calApi } from '#core/crypto-assets/tokens-api.ts'
import { findCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import type { Unit } from '#core/currencies/currency.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** The unit in which a coin or token is shown. Nothing until its token is found. */
export function useAssetUnits(assetIds: readonly string[]): (assetId: string) => Unit | undefined {
  const dispatch = useAppDispatch()
  const [found, setFound] = useState<ReadonlyMap<string, Unit>>(new Map())
  const missing = [...new Set(assetIds)].filter(id => !findCryptoCurrencyById(id) && !found.has(id))
  const wanted = JSON.stringify(missing)

  useEffect(() => {
    const queries = (JSON.parse(wanted) as string[]).map(id => {
      const query = dispatch(calApi.endpoints.findTokenById.initiate({ id }))
      void query.then(({ data }) => {
        const unit = data?.units[0]
        if (unit) setFound(known => new Map(known).set(id, unit))
      })
      return query
    })
    return () => {
      for (const query of queries) query.unsubscribe()
    }
  }, [wanted, dispatch])

  return assetId => findCryptoCurrencyById(assetId)?.units[0] ?? found.get(assetId)
}
