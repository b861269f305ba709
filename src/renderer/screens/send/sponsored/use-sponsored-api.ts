import { useCallback, useEffect, useState } from 'react'
import { loadCoinModulePart } from '#core/coin-modules/coin-module-registry.ts'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { log } from '#core/log/log.ts'
import type { Account } from '#core/model/account.ts'
import type { EnergyRentSeam } from '#core/model/energy-rent.ts'

/** Through which the account's family has fees sponsored, once it is loaded; most families have none. */
export function useSponsoredApi(mainAccount: Account | undefined) {
  const family = mainAccount && getCurrencyFamily(mainAccount.currency)
  const [loaded, setLoaded] = useState<{ family: string; seam: EnergyRentSeam | undefined }>()
  const getSeam = useCallback(
    async () => (family ? loadCoinModulePart(family, 'loadSponsoredApi') : undefined),
    [family],
  )
  useEffect(() => {
    if (!family) return
    getSeam().then(
      seam => setLoaded({ family, seam }),
      error => log('sponsored-send', 'the sponsored fees of the family do not load', error),
    )
  }, [family, getSeam])
  return { getSeam, seam: loaded?.family === family ? loaded?.seam : undefined }
}
