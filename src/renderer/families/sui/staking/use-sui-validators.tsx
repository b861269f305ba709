import { readSuiConfig } from '#coins/sui/config.ts'
import { getValidators } from '#coins/sui/staking/validators.ts'
import { BigNumber } from '#core/amounts/big-number.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { createCoinApiContext } from '#core/generic-bridge/coin-api-context.ts'
import type { Account } from '#core/model/account.ts'
import type { Validator } from '#core/model/coin-api.ts'
import type { ValidatorChoice } from '#renderer/screens/staking/fields/order-validators.ts'
import { useLoaded } from '#renderer/screens/staking/use-loaded.ts'
import { SuiValidatorIcon } from './sui-validator-icon.tsx'

type Offer = { items: Validator[]; preferred?: string | undefined }

const nothing: Offer = { items: [] }

/** Those that take stakes in this epoch. */
export function useSuiValidators({ currency }: Account) {
  const { t } = useTranslation()
  const { value = nothing, ...state } = useLoaded(currency.id, () => loadOffer(currency.id))
  const { items, preferred } = value

  const toPercent = (share: number) => `${Math.round(share * 10_000) / 100}%`
  const validators = items.map((validator): ValidatorChoice => {
    const { address, name, url, balance, commissionRate, apy = 0 } = validator
    const notes = [
      `${t('sui.stake.commission')} ${toPercent(Number(commissionRate))}`,
      ...(apy > 0 ? [`${t('delegation.yield')} ${toPercent(apy)}`] : []),
    ]
    return {
      address,
      name,
      icon: <SuiValidatorIcon {...validator} isPreferred={address === preferred} />,
      note: notes.join(' · '),
      stake: new BigNumber(String(balance ?? 0)),
      ...(url && { url }),
    }
  })
  const find = (address: string | undefined) => validators.find(one => one.address === address)
  return {
    ...state,
    preferred,
    validators,
    iconOf: (address: string) => find(address)?.icon ?? <SuiValidatorIcon address={address} />,
    nameOf: (address: string) => find(address)?.name || address || t('sui.stake.formerValidator'),
  }
}

async function loadOffer(currencyId: string): Promise<Offer> {
  const context = createCoinApiContext(currencyId)
  const { preferredValidator } = await readSuiConfig(context)
  return { items: await getValidators(context), preferred: preferredValidator }
}
