import {
  type ComponentPropsWithRef,
  type CSSProperties,
  type ReactNode,
  useLayoutEffect,
  useRef,
} from 'react'
import { cn } from '../foundations/class-names.ts'
import { useDisabledContext } from '../foundations/disabled-scope.tsx'
import { createSafeContext } from '../foundations/safe-context.tsx'
import type { Icon } from '../icons/create-icon.tsx'
import { ChevronLeft, ChevronRight } from '../icons/icon-set.tsx'
import {
  type HorizontalOverflow,
  useHorizontalOverflowTracker,
} from '../tables/horizontal-overflow-tracker.ts'
import { findSelected, usePill } from './use-pill.ts'

type TabLayout = 'fixed' | 'fit'

type Settings = {
  selectedValue: unknown
  onSelectedChange(value: unknown): void
  disabled: boolean
  tabLayout: TabLayout
}

const [SettingsProvider, useSettings] = createSafeContext<Settings>('SegmentedControl')

export type SegmentedControlProps<T> = Omit<ComponentPropsWithRef<'div'>, 'onChange'> & {
  selectedValue: T
  onSelectedChange(value: T): void
  disabled?: boolean
  appearance?: 'background' | 'no-background'
  /** Options share the width, or are as wide as their labels. */
  tabLayout?: TabLayout
}

/** One choice out of a few `SegmentedControlButton`s in a row. */
export function SegmentedControl<T>({
  selectedValue,
  onSelectedChange,
  disabled,
  appearance = 'background',
  tabLayout = 'fixed',
  className,
  children,
  'aria-label': label,
  'aria-labelledby': labelledBy,
  ...attributes
}: SegmentedControlProps<T>) {
  const isDisabled = useDisabledContext({
    consumerName: 'SegmentedControl',
    mergeWith: { disabled },
  })
  const container = useRef<HTMLDivElement>(null)
  const group = useRef<HTMLDivElement>(null)
  const overflow = useHorizontalOverflowTracker(container)
  const pill = usePill(group)

  useLayoutEffect(() => {
    if (container.current) showSelected(container.current)
  }, [])

  const settings: Settings = {
    selectedValue,
    onSelectedChange: onSelectedChange as Settings['onSelectedChange'],
    disabled: isDisabled,
    tabLayout,
  }
  return (
    <div
      className={cn(
        'relative rounded-sm',
        appearance === 'background' && 'bg-surface',
        tabLayout === 'fixed' ? 'w-full' : 'w-fit max-w-full',
        className,
      )}
      {...attributes}
    >
      <div
        ref={container}
        className="scrollbar-none overflow-x-auto scroll-smooth motion-reduce:scroll-auto"
        style={fadeEdges(overflow)}
      >
        <div
          ref={group}
          role="radiogroup"
          aria-label={label}
          aria-labelledby={labelledBy}
          aria-disabled={isDisabled}
          className={cn(
            'relative items-center rounded-sm',
            tabLayout === 'fixed' ? 'flex w-full' : 'inline-flex',
          )}
        >
          <SettingsProvider value={settings}>{children}</SettingsProvider>
          <div
            aria-hidden="true"
            className={cn(
              'pointer-events-none absolute top-0 left-0 z-0 rounded-sm',
              isDisabled ? 'bg-base-transparent-pressed' : 'bg-muted-transparent',
              pill.isReady &&
                'transition-[transform,width] duration-250 ease-in-out motion-reduce:transition-none',
            )}
            style={{ width: pill.width, height: pill.height, transform: `translateX(${pill.x}px)` }}
          />
        </div>
      </div>
      <Arrow side="left" isShown={overflow.canScrollLeft} container={container} />
      <Arrow side="right" isShown={overflow.canScrollRight} container={container} />
    </div>
  )
}

const looks = {
  selected: { enabled: 'body-2-semi-bold text-base', disabled: 'body-2-semi-bold text-muted' },
  other: { enabled: 'body-2 text-muted hover:text-muted-hover', disabled: 'body-2 text-muted' },
}

export type SegmentedControlButtonProps<T> = Omit<ComponentPropsWithRef<'button'>, 'value'> & {
  value: T
  icon?: Icon
  /** Stands behind the label, such as a count. */
  trailingContent?: ReactNode
}

export function SegmentedControlButton<T>({
  value,
  icon: Icon,
  trailingContent,
  onClick,
  disabled = false,
  className,
  children,
  ...attributes
}: SegmentedControlButtonProps<T>) {
  const control = useSettings({ consumerName: 'SegmentedControlButton', contextRequired: true })
  const isSelected = control.selectedValue === value
  const isDisabled = control.disabled || disabled
  return (
    // biome-ignore lint/a11y/useSemanticElements: the label and its extras are one button
    <button
      type="button"
      role="radio"
      aria-checked={isSelected}
      aria-disabled={isDisabled}
      disabled={isDisabled}
      onClick={event => {
        control.onSelectedChange(value)
        onClick?.(event)
      }}
      className={cn(
        'z-10 flex items-center justify-center rounded-sm px-16 py-8 select-none',
        '-outline-offset-2 outline-focus focus-visible:outline-2',
        control.tabLayout === 'fixed' ? 'min-w-0 flex-1' : 'shrink-0',
        isDisabled ? 'cursor-not-allowed' : 'cursor-pointer',
        looks[isSelected ? 'selected' : 'other'][isDisabled ? 'disabled' : 'enabled'],
        className,
      )}
      {...attributes}
    >
      <span className="inline-flex min-w-0 items-center justify-center gap-8">
        {Icon && <Icon size={16} />}
        <span className="truncate">{children}</span>
        {trailingContent}
      </span>
    </button>
  )
}

/** The same pair, bound to a screen's own type of value. */
export const getSegmentedControlComponents = <T,>() => ({
  SegmentedControl: SegmentedControl<T>,
  SegmentedControlButton: SegmentedControlButton<T>,
})

const arrows = {
  left: { Icon: ChevronLeft, direction: -1, classes: 'left-0 ps-8 pe-16' },
  right: { Icon: ChevronRight, direction: 1, classes: 'right-0 ps-16 pe-8' },
}

type ArrowProps = {
  side: keyof typeof arrows
  isShown: boolean
  container: { current: HTMLElement | null }
}

/** For the pointer alone: the keyboard reaches every option. */
function Arrow({ side, isShown, container }: ArrowProps) {
  const { Icon, direction, classes } = arrows[side]
  return (
    <button
      type="button"
      aria-hidden="true"
      tabIndex={-1}
      disabled={!isShown}
      onClick={() => {
        const { current } = container
        current?.scrollBy({ left: (direction * current.clientWidth) / 2 })
      }}
      className={cn(
        'absolute inset-y-0 z-20 flex items-center rounded-sm py-8 text-muted transition-opacity duration-200 hover:text-muted-hover motion-reduce:transition-none',
        classes,
        isShown ? 'cursor-pointer' : 'pointer-events-none opacity-0',
      )}
    >
      <Icon size={20} />
    </button>
  )
}

function showSelected(container: HTMLElement) {
  const option = findSelected(container)
  if (!option) return
  const left = option.offsetLeft - (container.clientWidth - option.offsetWidth) / 2
  container.scrollTo({ left, behavior: 'instant' })
}

/** Options fade out where an arrow stands above them. */
function fadeEdges({ canScrollLeft, canScrollRight }: HorizontalOverflow): CSSProperties {
  if (!canScrollLeft && !canScrollRight) return {}
  const left = canScrollLeft ? 'transparent 0, transparent 40px, black 72px' : 'black 0'
  const right = canScrollRight
    ? 'black calc(100% - 72px), transparent calc(100% - 40px), transparent 100%'
    : 'black 100%'
  const maskImage = `linear-gradient(to right, ${left}, ${right})`
  return { maskImage, WebkitMaskImage: maskImage }
}
