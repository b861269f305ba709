import { useEffect, useState } from 'react'
import { readEvmConfig } from '#coins/evm/core/config.ts'
import { fetchValidators } from '#coins/evm/staking/reads/staking-reads.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Validator } from '#core/model/coin-api.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'

type Loaded = { items: Validator[]; preferred?: string; isLoading: boolean; error?: Error }

const nothing: Loaded = { items: [], isLoading: true }

/** All that take stakes. Some chains give them page by page. */
export function useEvmValidators(currencyId: string) {
  const { t } = useTranslation()
  const [{ items, ...state }, setLoaded] = useState(nothing)
  useEffect(() => {
    let isLate = false
    async function load() {
      const items: Validator[] = []
      const loaded: Loaded = { items, isLoading: false }
      try {
        const context = createCoinApiContext(currencyId)
        const config = await readEvmConfig(context)
        if (config.preferredValidator) loaded.preferred = config.preferredValidator
        let cursor: string | undefined
        do {
          const page = await fetchValidators(config, context.logger, cursor)
          items.push(...page.items)
          cursor = page.next
        } while (cursor && !isLate)
      } catch (error) {
        loaded.error = toError(error)
      }
      if (!isLate) setLoaded(loaded)
    }
    setLoaded(nothing)
    void load()
    return () => {
      isLate = true
    }
  }, [currencyId])

  // Who keeps all rewards is no choice.
  const offered = items.filter(({ commissionRate }) => Number(commissionRate ?? 0) !== 1)
  const validators = offered.map(({ address, name, commissionRate, balance }): ValidatorChoice => {
    const percent = Math.round(Number(commissionRate ?? 0) * 10_000) / 100
    return {
      address,
      name,
      note: `${t('ethereum.evmStaking.delegation.commission')} ${percent} %`,
      stake: new BigNumber(String(balance ?? 0)),
    }
  })
  const findId = (address: string) => items.find(item => item.address === address)?.id
  return { ...state, validators, findId }
}
