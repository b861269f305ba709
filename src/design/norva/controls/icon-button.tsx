import { cn } from '../foundations/class-names.ts'
import type { Icon } from '../icons/create-icon.tsx'
import { BaseButton, type BaseButtonProps } from './base-button.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
  type TooltipPlacement,
} from './tooltip.tsx'

export type IconButtonProps = Omit<BaseButtonProps, 'icon' | 'children'> & {
  icon: Icon
  /** The button has no other name. */
  'aria-label': string
  tooltip?: boolean
  tooltipPlacement?: TooltipPlacement
  /** The `aria-label` when left out. */
  tooltipText?: string
  onTooltipOpenChange?(isOpen: boolean): void
}

export function IconButton({
  tooltip = false,
  tooltipPlacement = 'top',
  tooltipText,
  onTooltipOpenChange,
  className,
  ...attributes
}: IconButtonProps) {
  const button = <BaseButton className={cn('shrink-0', className)} {...attributes} />
  if (!tooltip) return button
  return (
    <KitTooltip onOpenChange={onTooltipOpenChange}>
      <KitTooltipTrigger>{button}</KitTooltipTrigger>
      <KitTooltipContent side={tooltipPlacement}>
        {tooltipText ?? attributes['aria-label']}
      </KitTooltipContent>
    </KitTooltip>
  )
}
