import { useEffect, useState } from 'react'
import { getSwapProvider, type SwapProviderConfig } from '#exchange/swap-service/providers.ts'

/** Nothing until it is there. */
export function useSwapProvider(id: string | undefined): SwapProviderConfig | undefined {
  const [found, setFound] = useState<{ id: string; config: SwapProviderConfig }>()
  useEffect(() => {
    let isWanted = true
    if (id) {
      getSwapProvider(id)
        .then(config => isWanted && setFound({ id, config }))
        .catch(() => undefined) // its links are left out
    }
    return () => {
      isWanted = false
    }
  }, [id])
  return found?.id === id ? found?.config : undefined
}
