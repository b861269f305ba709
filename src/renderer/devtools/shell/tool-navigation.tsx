import { type ReactNode, useState } from 'react'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { ArrowLeft, ChevronDown, ChevronRight } from '#design/norva/icons/icon-set.tsx'
import type { Category } from '#renderer/dev/tool.ts'
import { CategoryIcon } from './category-icon.tsx'
import { groupTools, type ListedTool, searchTools, type ToolGroup } from './tool-groups.ts'

type Props = {
  tools: readonly ListedTool[]
  activeTool: ListedTool | undefined
  onSelectTool(id: string): void
  onClearTool(): void
  footer: ReactNode
  onClose: (() => void) | undefined
}

export function ToolNavigation(props: Props) {
  const { tools, activeTool, onSelectTool, onClearTool, footer, onClose } = props
  const [search, setSearch] = useState('')
  const isSearching = search.trim() !== ''
  const groups = groupTools(isSearching ? searchTools(tools, search) : tools)
  const { expanded, toggle } = useExpandedGroup(activeTool?.category)
  return (
    <nav
      data-testid="devtools-nav"
      className="flex w-[240px] shrink-0 flex-col gap-12 border-e border-muted-subtle pe-16"
    >
      <div className="flex items-center gap-8">
        {onClose && (
          <IconButton
            icon={ArrowLeft}
            size="sm"
            appearance="no-background"
            aria-label="Back"
            onClick={onClose}
          />
        )}
        <button
          type="button"
          onClick={onClearTool}
          className="flex cursor-pointer items-center gap-8 rounded-sm body-1-semi-bold outline-focus focus-visible:outline-2"
        >
          <CategoryIcon category="Configuration" />
          DevTools
        </button>
      </div>
      <SearchInput
        data-testid="devtools-search"
        placeholder="Search tools"
        aria-label="Search tools"
        value={search}
        onChange={event => setSearch(event.target.value)}
      />
      <div className="flex min-h-0 grow flex-col gap-4 overflow-y-auto">
        {groups.map(group => (
          <Group
            key={group.category}
            {...group}
            isExpanded={isSearching || expanded === group.category}
            activeTool={activeTool}
            onToggle={() => toggle(group.category)}
            onSelectTool={onSelectTool}
          />
        ))}
        {groups.length === 0 && <p className="body-3 text-muted">No tools match “{search}”.</p>}
      </div>
      {footer}
    </nav>
  )
}

/** One group is open at a time: that of the tool on the screen, until the user opens another one. */
function useExpandedGroup(active: Category | undefined) {
  const [{ followed, expanded }, setState] = useState({ followed: active, expanded: active })
  if (followed !== active) setState({ followed: active, expanded: active })
  const toggle = (category: Category) =>
    setState({ followed: active, expanded: expanded === category ? undefined : category })
  return { expanded, toggle }
}

type GroupProps = ToolGroup & {
  isExpanded: boolean
  activeTool: ListedTool | undefined
  onToggle(): void
  onSelectTool(id: string): void
}

function Group(props: GroupProps) {
  const { category, tools, isExpanded, activeTool, onToggle, onSelectTool } = props
  const Chevron = isExpanded ? ChevronDown : ChevronRight
  return (
    <div className="flex flex-col">
      <button
        type="button"
        aria-label={category}
        aria-expanded={isExpanded}
        onClick={onToggle}
        className={cn(rowClasses, 'gap-8 px-4 body-2-semi-bold')}
      >
        <Chevron size={16} className="shrink-0 text-muted" />
        <CategoryIcon category={category} />
        <span className="grow truncate">{category}</span>
        {/* Drawn by the style: it is no part of the button's name. */}
        <span
          data-count={tools.length}
          className="body-3 text-muted before:content-[attr(data-count)]"
        />
      </button>
      {isExpanded &&
        tools.map(({ id, label, owner }) => (
          <button
            key={id}
            type="button"
            aria-current={id === activeTool?.id ? 'page' : undefined}
            onClick={() => onSelectTool(id)}
            className={cn(
              rowClasses,
              'border-s-2 border-transparent ps-32 pe-8 body-2',
              id === activeTool?.id && 'border-active bg-muted-transparent',
            )}
          >
            <span className="grow truncate">{label}</span>
            {owner && <span className="body-4 text-muted">{owner}</span>}
          </button>
        ))}
    </div>
  )
}

const rowClasses =
  'flex cursor-pointer items-center rounded-xs py-8 text-start outline-offset-[-2px] outline-focus hover:bg-muted-transparent-hover focus-visible:outline-2'
