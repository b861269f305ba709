export type TooltipItem = { label: string; value: string; color?: string }

export type TooltipContent = {
  items: readonly TooltipItem[]
  title?: string | ((index: number) => string)
  /** Pixels between the scrubber's line and the tooltip. */
  offset?: number
  /** In pixels. */
  minWidth?: number
}

export type GetTooltipContent = (index: number) => TooltipContent

export function resolveTooltipContent(getContent: GetTooltipContent | undefined, index: number) {
  const content = getContent?.(index)
  if (!content || content.items.length === 0) return undefined
  const { items, title, offset, minWidth } = content
  const resolvedTitle = typeof title === 'function' ? title(index) : title
  return { items, resolvedTitle, offset, minWidth }
}
