import type { CSSProperties, ReactNode, Ref } from 'react'
import { KitTooltip, KitTooltipContent, KitTooltipTrigger } from '../controls/tooltip.tsx'
import { cn } from '../foundations/class-names.ts'

export type IconStackProps<Item> = {
  items: readonly Item[]
  renderItem(item: Item): ReactNode
  getItemKey(item: Item): string
  /** Of all items, those behind the badge included. Without a text there is no tooltip. */
  getTooltipContent(items: readonly Item[]): string
  /** Of one icon, in pixels like all other measures. */
  size: number
  /** The badge that counts the rest takes one of these places. */
  maxVisible?: number
  maxOverflowDisplay?: number
  /** How far each icon slides under its left neighbour's place. */
  overlap?: number
  borderWidth?: number
  borderColor?: string
  borderRadius?: number | string
  testID?: string | undefined
  overflowTestID?: string
  className?: string | undefined
  ref?: Ref<HTMLDivElement>
}

/** Several things in the place of a few: their icons overlap, and the last place counts the rest. */
export function IconStack<Item>({
  items,
  renderItem,
  getItemKey,
  getTooltipContent,
  size,
  maxVisible = 4,
  maxOverflowDisplay = 99,
  overlap = Math.round(0.25 * size),
  borderWidth = 2,
  borderColor = 'var(--color-background-surface)',
  borderRadius = Math.round(0.25 * size) + borderWidth,
  testID,
  overflowTestID = 'icon-stack-overflow',
  className,
  ref,
}: IconStackProps<Item>) {
  const shown = items.length > maxVisible ? items.slice(0, maxVisible - 1) : items
  const hiddenCount = items.length - shown.length
  const side = size + 2 * borderWidth
  const place = (index: number): CSSProperties => ({
    width: side,
    height: side,
    border: `${borderWidth}px solid ${borderColor}`,
    borderRadius,
    marginLeft: index > 0 ? -overlap : undefined,
    zIndex: index,
  })
  const slot = 'relative flex shrink-0 overflow-hidden'
  const text = getTooltipContent(items)
  const stack = (
    <div
      ref={ref}
      data-testid={testID}
      {...(text && { tabIndex: 0, role: 'group', 'aria-label': text })}
      className={cn(
        'isolate inline-flex items-center rounded-sm outline-focus focus-visible:outline-2',
        className,
      )}
    >
      {shown.map((item, index) => (
        <span key={getItemKey(item)} className={slot} style={place(index)}>
          {renderItem(item)}
        </span>
      ))}
      {hiddenCount > 0 && (
        <span className={slot} style={place(shown.length)}>
          <span
            data-testid={overflowTestID}
            className="flex grow items-center justify-center bg-interactive text-[10px] text-on-interactive"
          >
            +{Math.min(hiddenCount, maxOverflowDisplay)}
          </span>
        </span>
      )}
    </div>
  )
  if (!text) return stack
  return (
    <KitTooltip>
      <KitTooltipTrigger>{stack}</KitTooltipTrigger>
      <KitTooltipContent>{text}</KitTooltipContent>
    </KitTooltip>
  )
}
