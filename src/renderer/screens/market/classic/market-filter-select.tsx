import { useTranslation } from '#core/display/use-translation.ts'
import type { MarketParams } from '../market.slice.ts'
import { LabelledSelect } from '../select/labelled-select.tsx'

type Filter = { value: boolean; toggle(): void }

type Props = {
  filters: { starred: Filter; kovaCompatible: Filter }
  refresh(changes: Partial<MarketParams>): void
}

export function MarketFilterSelect({ filters, refresh }: Props) {
  const { t } = useTranslation()
  const options = [
    { value: 'all', label: t('market.filters.all') },
    { value: 'starred', label: t('market.filters.isFavorite') },
  ]
  const selected = filters.starred.value ? 'starred' : 'all'
  return (
    <LabelledSelect
      label={t('market.filters.show')}
      menuPortalTarget={document.body}
      options={options}
      value={options.find(({ value }) => value === selected) ?? null}
      onChange={option => {
        if (option?.value === 'starred') filters.starred.toggle()
        else refresh({ starred: [], kovaCompatible: true })
      }}
    />
  )
}
