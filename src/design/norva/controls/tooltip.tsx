import { Content, Portal, Provider, Root, Trigger } from '@radix-ui/react-tooltip'
import type { ComponentProps, ReactNode } from 'react'
import { cn } from '../foundations/class-names.ts'

export type KitTooltipProps = {
  children: ReactNode
  open?: boolean
  defaultOpen?: boolean
  onOpenChange?(isOpen: boolean): void
  /** Milliseconds that the pointer rests on the trigger before the tooltip opens. */
  delay?: number
}

/** Holds a `KitTooltipTrigger` and a `KitTooltipContent`. */
export const KitTooltip = ({ delay = 300, ...attributes }: KitTooltipProps) => (
  <Provider delayDuration={delay}>
    <Root {...attributes} />
  </Provider>
)

export type KitTooltipTriggerProps = Omit<ComponentProps<typeof Trigger>, 'asChild'>

/** Its one child element, which must be able to take the focus, opens the tooltip. */
export const KitTooltipTrigger = (attributes: KitTooltipTriggerProps) => (
  <Trigger
    asChild
    data-slot="tooltip-trigger"
    onPointerDown={event => stayAtDisabled(event, event.currentTarget)}
    onClick={event => stayAtDisabled(event, event.currentTarget)}
    {...attributes}
  />
)

/** A press closes the tooltip, unless it asks why nothing happens. */
function stayAtDisabled(event: Pick<Event, 'preventDefault'>, pressed: EventTarget | null) {
  const isDisabled = pressed instanceof Element && pressed.closest('[aria-disabled=true]')
  if (isDisabled) event.preventDefault()
}

export type TooltipPlacement = 'top' | 'right' | 'bottom' | 'left'

export type KitTooltipContentProps = Omit<ComponentProps<typeof Content>, 'asChild' | 'side'> & {
  side?: TooltipPlacement
}

export const KitTooltipContent = ({ className, ...attributes }: KitTooltipContentProps) => (
  <Portal>
    <Content
      data-slot="tooltip-content"
      sideOffset={6}
      collisionPadding={8}
      onPointerDownOutside={event => stayAtDisabled(event, event.target)}
      className={cn(
        'z-tooltip max-w-256 rounded-sm bg-interactive px-12 py-8 body-3 wrap-anywhere text-on-interactive',
        className,
      )}
      {...attributes}
    />
  </Portal>
)
