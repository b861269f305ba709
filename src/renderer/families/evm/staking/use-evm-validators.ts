import { readEvmConfig } from '#coins/evm/config.ts'
import { fetchValidators } from '#coins/evm/staking/reads/staking-reads.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { toError } from '#core/errors/typed-error.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Validator } from '#core/model/coin-api.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'

type Offer = { items: Validator[]; preferred?: string; error?: Error }

const nothing: Offer = { items: [] }

/** All that take stakes. */
export function useEvmValidators(currencyId: string) {
  const { t } = useTranslation()
  const { value = nothing, ...state } = useLoaded(currencyId, () => loadValidators(currencyId))
  const { items, preferred, error = state.error } = value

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
  return { ...state, error, preferred, validators, findId }
}

/** Some chains give them page by page. Those that came before a failure can be chosen. */
const loadValidators = createAsyncCache(
  async (currencyId: string): Promise<Offer> => {
    const items: Validator[] = []
    const context = createCoinApiContext(currencyId)
    const config = await readEvmConfig(context)
    const offer = {
      items,
      ...(config.preferredValidator && { preferred: config.preferredValidator }),
    }
    try {
      let cursor: string | undefined
      do {
        const page = await fetchValidators(config, context.logger, cursor)
        items.push(...page.items)
        cursor = page.next
      } while (cursor)
    } catch (error) {
      // The next one who asks may get them all.
      loadValidators.clear(currencyId)
      return { ...offer, error: toError(error) }
    }
    return offer
  },
  currencyId => currencyId,
)
