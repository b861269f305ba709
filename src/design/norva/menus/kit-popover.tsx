import { Anchor, Content, Portal, Root, Trigger } from '@radix-ui/react-popover'
import type { ComponentProps } from 'react'
import { cn } from '../foundations/class-names.ts'
import { keepFromOwner } from '../surfaces/layers/keep-from-owner.ts'
import { floatingPanel } from './floating-panel.ts'

export type KitPopoverProps = ComponentProps<typeof Root>

/** Holds a `KitPopoverTrigger` or `KitPopoverAnchor`, and a `KitPopoverContent`. */
export const KitPopover = (attributes: KitPopoverProps) => <Root {...attributes} />

export type KitPopoverTriggerProps = Omit<ComponentProps<typeof Trigger>, 'asChild'>

/** Its one child element opens and closes the popover. */
export const KitPopoverTrigger = (attributes: KitPopoverTriggerProps) => (
  <Trigger asChild data-slot="popover-trigger" {...attributes} />
)

export type KitPopoverAnchorProps = Omit<ComponentProps<typeof Anchor>, 'asChild'>

/** Its one child element is where the popover stands; clicks on it do nothing. */
export const KitPopoverAnchor = (attributes: KitPopoverAnchorProps) => (
  <Anchor asChild data-slot="popover-anchor" {...attributes} />
)

export type KitPopoverContentProps = Omit<ComponentProps<typeof Content>, 'asChild'> & {
  /** Dims the page behind. */
  overlay?: boolean
  /** Makes it exactly as wide as its trigger or anchor. */
  matchWidth?: boolean
}

export const KitPopoverContent = ({
  overlay = false,
  matchWidth = false,
  className,
  ...attributes
}: KitPopoverContentProps) => (
  <>
    {overlay && (
      <Portal>
        <div
          aria-hidden="true"
          data-slot="popover-overlay"
          className="fixed inset-0 z-dialog-overlay animate-fade-in bg-canvas-overlay-subtle motion-reduce:animate-none"
          onClick={keepFromOwner}
        />
      </Portal>
    )}
    <Portal>
      <Content
        data-slot="popover-content"
        sideOffset={8}
        collisionPadding={8}
        onClick={keepFromOwner}
        className={cn(
          floatingPanel,
          'p-12',
          matchWidth && 'w-(--radix-popover-trigger-width) max-w-none',
          className,
        )}
        {...attributes}
      />
    </Portal>
  </>
)
