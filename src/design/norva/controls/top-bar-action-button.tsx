import type { MouseEvent, ReactNode } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import type { ButtonAppearance } from '#design/norva/controls/button-classes.ts'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'

export type TopBarActionButtonProps = {
  /** Names a button that has no `cta`. */
  label: string
  icon: Icon
  /** A text on the button. */
  cta?: string
  appearance?: ButtonAppearance
  isInteractive: boolean
  onClick?(): void
  /** Takes the place of the browser's menu. */
  onContextMenu?(): void
  tooltip?: ReactNode
  tooltipClassName?: string
  onTooltipShow?(): void
  className?: string
}

export function TopBarActionButton(props: TopBarActionButtonProps) {
  const { label, cta, appearance = 'gray', isInteractive, onContextMenu } = props
  const { tooltip, tooltipClassName, onTooltipShow, ...rest } = props
  const attributes = {
    icon: rest.icon,
    onClick: rest.onClick,
    className: rest.className,
    appearance,
    size: 'sm',
    disabled: !isInteractive,
    onContextMenu: onContextMenu && takeMenu(onContextMenu),
  } as const
  const button = cta ? (
    <ActionButton {...attributes}>{cta}</ActionButton>
  ) : (
    <IconButton {...attributes} aria-label={label} />
  )
  if (!tooltip) return button
  return (
    <KitTooltip onOpenChange={isOpen => isOpen && onTooltipShow?.()}>
      <KitTooltipTrigger>{button}</KitTooltipTrigger>
      <KitTooltipContent side="bottom" className={tooltipClassName}>
        {tooltip}
      </KitTooltipContent>
    </KitTooltip>
  )
}

const takeMenu = (open: () => void) => (event: MouseEvent) => {
  event.preventDefault()
  open()
}
