import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { ArrowDown, ArrowUp, FilterSort, More } from '#design/norva/icons/icon-set.tsx'
import {
  ActionsMenu,
  ActionsMenuContent,
  ActionsMenuItem,
  ActionsMenuTrigger,
} from '#design/norva/menus/actions-menu.tsx'
import {
  SegmentedControl,
  SegmentedControlButton,
} from '#design/norva/segmented-control/segmented-control.tsx'
import { type Filter, filters, type ListedFlag, type Sort, sorts } from './list-flags.ts'

type Props = {
  flags: ListedFlag[]
  search: string
  onSearch(text: string): void
  sort: Sort
  onSort(sort: Sort): void
  filter: Filter
  onFilter(filter: Filter): void
  /** By its label. */
  actions: Record<string, () => void>
}

const sortNames = Object.keys(sorts) as Sort['by'][]

export function FlagToolbar(props: Props) {
  const { flags, search, sort, filter, actions } = props
  const isAscending = sort.direction === 'asc'
  return (
    <div className="flex flex-col gap-8">
      <div className="flex items-center gap-8">
        <SearchInput
          aria-label="Search flags"
          placeholder="Search flags..."
          value={search}
          onChange={event => props.onSearch(event.target.value)}
        />
        <ActionButton
          size="sm"
          appearance="gray"
          className="shrink-0"
          icon={FilterSort}
          onClick={() => {
            const next = sortNames[(sortNames.indexOf(sort.by) + 1) % sortNames.length]
            if (next) props.onSort({ ...sort, by: next })
          }}
        >
          {sorts[sort.by][sort.direction]}
        </ActionButton>
        <IconButton
          size="sm"
          appearance="gray"
          icon={isAscending ? ArrowUp : ArrowDown}
          aria-label={isAscending ? 'Sort ascending' : 'Sort descending'}
          onClick={() => props.onSort({ ...sort, direction: isAscending ? 'desc' : 'asc' })}
        />
        <ActionsMenu>
          <ActionsMenuTrigger>
            <IconButton size="sm" appearance="gray" icon={More} aria-label="Actions" />
          </ActionsMenuTrigger>
          <ActionsMenuContent>
            {Object.entries(actions).map(([label, run]) => (
              <ActionsMenuItem key={label} onClick={run}>
                {label}
              </ActionsMenuItem>
            ))}
          </ActionsMenuContent>
        </ActionsMenu>
      </div>
      <SegmentedControl
        aria-label="Filter"
        selectedValue={filter}
        onSelectedChange={props.onFilter}
      >
        {(Object.keys(filters) as Filter[]).map(name => (
          <SegmentedControlButton
            key={name}
            value={name}
            trailingContent={
              <span
                className={`rounded-full px-8 body-4 ${name === filter ? 'bg-interactive text-on-interactive' : 'bg-muted text-muted'}`}
              >
                {flags.filter(filters[name].test).length}
              </span>
            }
          >
            <span className="max-lg:hidden">{filters[name].label}</span>
            <span className="lg:hidden">{filters[name].short}</span>
          </SegmentedControlButton>
        ))}
      </SegmentedControl>
    </div>
  )
}
