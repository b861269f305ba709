import type { ReactNode } from 'react'
import { BigNumber } from '#core/amounts/big-number.ts'
import { createAsyncCache } from '#core/async/async-cache.ts'
import { getLocalCoinApi } from '#core/coin-modules/coin-module-registry.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Validator } from '#core/model/coin-api.ts'
import { toReadingError } from '#core/network/network-errors.ts'
import { usePercentWriter } from '#renderer/shell/store/settings/use-percent-writer.ts'
import { isAt, type ValidatorChoice } from './fields/order-validators.ts'
import { drawValidatorPicture, ownValidatorPicture } from './fields/validator-picture.tsx'
import { getPreferredValidator } from './preferred-validator.ts'
import { useLoaded } from './use-loaded.ts'

/** `{...offer}` gives a `ValidatorField` all that it shows. */
export type ValidatorOffer = {
  validators: ValidatorChoice[]
  /** Its address. */
  preferred: string | undefined
  isLoading: boolean
  error: Error | undefined
  /** As the chain lists it, also one that is no choice. */
  find(address: string | undefined): Validator | undefined
  /** Or its address. */
  nameOf(address: string): string
  iconOf(address: string): ReactNode
}

/** With whom a stake earns nothing: who is out of service, or keeps all rewards. */
type IdleCheck = { isIdle(address: string): boolean }

type OwnChoice = ValidatorChoice & { note: string }

/**
 * All that the chain's API lists. `adapt` gives what the family shows otherwise, such as an icon or who
 * takes no more; `choice.note` tells commission and yield.
 */
export function useValidators(
  currencyId: string,
  adapt?: (choice: OwnChoice, validator: Validator) => Partial<ValidatorChoice>,
): ValidatorOffer & IdleCheck {
  const { t } = useTranslation()
  const writePercent = usePercentWriter()
  const loaded = useLoaded(
    currencyId,
    () => loadValidators(currencyId),
    ({ error }) => error,
  )
  const known = loaded.value ?? loadValidators.peek(currencyId)
  const { items = [], preferred } = known ?? {}

  function toChoice(validator: Validator): ValidatorChoice {
    const { address, name, url, logo, balance, commissionRate, apy = 0 } = validator
    const notes = [
      ...(commissionRate
        ? [`${t('staking.commission')} ${writePercent(100 * Number(commissionRate), 0)}`]
        : []),
      ...(apy > 0 ? [`${t('delegation.yield')} ${writePercent(100 * apy, 0)}`] : []),
    ]
    const choice: OwnChoice = {
      address,
      name,
      icon: address === preferred ? ownValidatorPicture : drawValidatorPicture(logo, name),
      note: notes.join(' · '),
      ...(balance !== undefined && { stake: new BigNumber(String(balance)) }),
      ...(url && { url }),
    }
    return { ...choice, ...adapt?.(choice, validator) }
  }

  const choices = items.map(toChoice)
  const findChoice = (address: string) => choices.find(choice => isAt(choice, address))
  return {
    validators: choices.filter((_, index) => !keepsAll(items[index])),
    preferred,
    isLoading: loaded.isLoading && !known,
    error: loaded.error,
    find: address => items.find(item => isAt(item, address)),
    nameOf: address => findChoice(address)?.name || address,
    iconOf: address => findChoice(address)?.icon,
    isIdle(address) {
      // Who is missing in half a list may work all the same.
      const isWhole = items.length > 0 && !known?.error
      const found = items.find(item => isAt(item, address))
      return isWhole && (!found || keepsAll(found))
    },
  }
}

/** Nobody wants to stake with them. */
const keepsAll = (validator: Validator | undefined): boolean =>
  Number(validator?.commissionRate ?? 0) === 1

type Loaded = { items: Validator[]; preferred?: string; error?: Error }

/** By currency, the most that came before a failure: the next one may come sooner. */
const parts = new Map<string, Validator[]>()

/** Some chains give them page by page. Those that came before a failure can be chosen. */
const loadValidators = createAsyncCache(
  async (currencyId: string): Promise<Loaded> => {
    const api = await getLocalCoinApi(currencyId)
    const context = createCoinApiContext(currencyId)
    const preferred = getPreferredValidator(currencyId)
    const items: Validator[] = []
    const loaded = { items, ...(preferred && { preferred }) }
    try {
      let cursor: string | undefined
      do {
        const page = await api.getValidators(context, cursor === undefined ? {} : { cursor })
        items.push(...page.items)
        cursor = page.next
      } while (cursor)
    } catch (error) {
      // The next one who asks may get them all.
      loadValidators.clear(currencyId)
      const part = parts.get(currencyId) ?? []
      const most = items.length > part.length ? items : part
      parts.set(currencyId, most)
      return { ...loaded, items: most, error: toReadingError(error) }
    }
    return loaded
  },
  currencyId => currencyId,
)
