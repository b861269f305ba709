import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ChevronDown, ChevronUp } from '#design/norva/icons/icon-set.tsx'
import { StableWidthBoldText } from '#design/older/choices/stable-width-bold-text.tsx'
import { DropDownSelector } from '#design/older/dropdown/drop-down-selector.tsx'
import type { AppFilterKey, AppSort } from '#device/manager/use-apps-sections.ts'

const filters: { key: AppFilterKey }[] = [
  { key: 'all' },
  { key: 'not_installed' },
  { key: 'supported' },
]

type FilterProps = { filter: AppFilterKey; onFilterChange(filter: AppFilterKey): void }

export function AppFilterSelector({ filter, onFilterChange }: FilterProps) {
  return (
    <Selector
      texts="manager.applist.filter"
      options={filters}
      active={filters.find(({ key }) => key === filter)}
      onChange={({ key }) => onFilterChange(key)}
    />
  )
}

const keyOf = ({ type, order }: AppSort) => `${type}_${order}`
const sorts = [
  { type: 'marketcap', order: 'desc' } as const,
  { type: 'name', order: 'asc' } as const,
  { type: 'name', order: 'desc' } as const,
].map(sort => ({ key: keyOf(sort), sort }))

type SortProps = { sort: AppSort; onSortChange(sort: AppSort): void }

export function AppSortSelector({ sort, onSortChange }: SortProps) {
  return (
    <Selector
      texts="manager.applist.sort"
      options={sorts}
      active={sorts.find(({ key }) => key === keyOf(sort))}
      onChange={option => onSortChange(option.sort)}
    />
  )
}

type SelectorProps<Option> = {
  /** How the keys of the texts begin. */
  texts: string
  options: Option[]
  active: Option | undefined
  onChange(option: Option): void
}

function Selector<Option extends { key: string }>(props: SelectorProps<Option>): ReactNode {
  const { texts, options, active, onChange } = props
  const { t } = useTranslation()
  return (
    <DropDownSelector
      controlled
      buttonId={texts}
      items={options}
      value={active}
      onChange={onChange}
      renderItem={({ item, isActive }) => (
        <div className="flex px-12 py-8 body-2 text-base">
          <StableWidthBoldText isBold={isActive}>{t(`${texts}.${item.key}`)}</StableWidthBoldText>
        </div>
      )}
    >
      {({ isOpen, value }) =>
        value && (
          <span className="inline-flex items-center gap-4 body-2 whitespace-nowrap text-muted">
            {t(`${texts}.title`)}
            <span className="body-2-semi-bold text-base">{t(`${texts}.${value.key}`)}</span>
            {isOpen ? <ChevronUp size={16} /> : <ChevronDown size={16} />}
          </span>
        )
      }
    </DropDownSelector>
  )
}
