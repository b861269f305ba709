import { Track } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { counterValueOptionsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { LabelledSelect } from './labelled-select.tsx'
import { useGetSupportedFiatsQuery } from './supported-fiats-query.ts'

type Props = {
  /** A ticker, in whatever case. */
  counterCurrency: string
  setCounterCurrency(ticker: string): void
  /** What the price source knows, in lower case. */
  supportedCounterCurrencies?: readonly string[] | undefined
}

/** In which money the market shows its prices. */
export function CounterValueSelect({
  counterCurrency,
  setCounterCurrency,
  supportedCounterCurrencies = [],
}: Props) {
  const { t } = useTranslation()
  useGetSupportedFiatsQuery()
  const known = useAppSelector(counterValueOptionsSelector)
  const options = known.filter(({ value }) =>
    supportedCounterCurrencies.includes(value.toLowerCase()),
  )
  const selected = options.find(
    ({ value }) => value.toLowerCase() === counterCurrency.toLowerCase(),
  )
  return (
    <>
      {selected && (
        <Track event="MarketCounterValueSelect" counterValue={selected.value} onUpdate />
      )}
      <LabelledSelect
        searchable
        name="currency"
        label={t('market.currency')}
        menuPortalTarget={document.body}
        options={options}
        value={selected ?? null}
        onChange={option => option && setCounterCurrency(option.currency.ticker)}
      />
    </>
  )
}
