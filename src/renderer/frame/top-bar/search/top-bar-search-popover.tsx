import { type KeyboardEvent, type ReactNode, Suspense, useRef } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { SearchInput } from '#design/norva/controls/search-input.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import {
  KitPopover,
  KitPopoverAnchor,
  KitPopoverContent,
} from '#design/norva/menus/kit-popover.tsx'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { SearchContext, type SearchContextValue } from './search-context.ts'
import type { SearchMode } from './search-panel.tsx'
import { openFirstRow, stepThroughRows } from './step-through-rows.ts'

const SearchPanel = lazyPart(async () => ({
  default: (await import('./search-panel.tsx')).SearchPanel,
}))

type Props = {
  open: boolean
  onOpenChange(isOpen: boolean): void
  query: string
  onChangeQuery(query: string): void
  onKeyDown?(event: KeyboardEvent<HTMLInputElement>): void
  mode: SearchMode
  contextValue: SearchContextValue
  /** Stands in the field while it is empty and the panel closed. */
  animatedTitle: ReactNode
}

/** The search field and, below it, what it finds. */
export function TopBarSearchPopover(props: Props) {
  const { open, onOpenChange, query, onChangeQuery, mode, contextValue, animatedTitle } = props
  const { t } = useTranslation()
  const field = useRef<HTMLDivElement>(null)
  const input = useRef<HTMLInputElement>(null)
  const panel = useRef<HTMLDivElement>(null)
  const isTitled = !open && !query

  function answerKey(event: KeyboardEvent<HTMLInputElement>) {
    props.onKeyDown?.(event)
    if (event.key === 'ArrowDown' && !open) onOpenChange(true)
    // What stands there may still belong to a shorter text.
    else if (event.key === 'Enter' && mode === 'results' && contextValue.query === query.trim())
      openFirstRow(panel.current)
    else stepThroughRows(event, input.current, panel.current)
  }

  return (
    <KitPopover open={open} onOpenChange={onOpenChange}>
      <KitPopoverAnchor>
        {/* Open, it stands above the layer that dims the page. */}
        <div ref={field} className={cn('relative w-400 min-w-0', open && 'z-dialog-content')}>
          <SearchInput
            ref={input}
            role="combobox"
            aria-expanded={open}
            aria-label={t('topBar.searchPlaceholder')}
            placeholder={t('topBar.searchPlaceholder')}
            autoComplete="off"
            spellCheck={false}
            containerClassName={cn('h-44', open && 'bg-canvas-sheet hover:bg-canvas-sheet')}
            inputClassName={cn(isTitled && 'placeholder:opacity-0')}
            value={query}
            onChange={event => onChangeQuery(event.target.value)}
            onClick={() => onOpenChange(true)}
            onKeyDown={answerKey}
          />
          {animatedTitle}
        </div>
      </KitPopoverAnchor>
      <KitPopoverContent
        ref={panel}
        overlay
        matchWidth
        align="start"
        aria-label={t('topBar.searchPlaceholder')}
        className="scrollbar-custom max-h-(--radix-popover-content-available-height) overflow-y-auto"
        onOpenAutoFocus={event => event.preventDefault()}
        onCloseAutoFocus={event => event.preventDefault()}
        onEscapeKeyDown={() => input.current?.focus()}
        onInteractOutside={event => {
          if (field.current?.contains(event.target as Node)) event.preventDefault()
        }}
        onKeyDown={event => stepThroughRows(event, input.current, panel.current)}
      >
        <SearchContext value={contextValue}>
          <Suspense>
            <SearchPanel mode={mode} />
          </Suspense>
        </SearchContext>
      </KitPopoverContent>
    </KitPopover>
  )
}
