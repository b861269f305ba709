import { KovaConfig } from '#core/config/kova-config.ts'

type Preference = Partial<
  Record<'preferredValidator' | 'defaultValidator' | 'talisoValidator', string>
>

/** The address of the wallet maker's own, where the network's configuration names one. */
export function getPreferredValidator(currencyId: string): string | undefined {
  const { preferredValidator, defaultValidator, talisoValidator } =
    KovaConfig.getValueByKey<Preference>(`config_currency_${currencyId}`) ?? {}
  return talisoValidator ?? preferredValidator ?? defaultValidator
}
