import { useEffect, useState } from 'react'
import type { CryptoOrTokenCurrency } from '#core/currencies/currency.ts'
import { findAsset } from './assets-by-network.ts'

type Assets = Record<string, CryptoOrTokenCurrency>

const none: Assets = {}

/** Coins and tokens by their ids. They are looked up, so they come later. */
export function useAssets(ids: readonly string[]): Assets {
  const [assets, setAssets] = useState(none)
  const wanted = JSON.stringify([...new Set(ids)].toSorted())
  useEffect(() => {
    let isWanted = true
    void Promise.all((JSON.parse(wanted) as string[]).map(findAsset)).then(found => {
      const entries = found.flatMap(asset => (asset ? [[asset.id, asset]] : []))
      if (isWanted && entries.length > 0) setAssets(Object.fromEntries(entries))
    })
    return () => {
      isWanted = false
    }
  }, [wanted])
  return assets
}
