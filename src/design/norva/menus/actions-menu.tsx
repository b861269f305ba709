import * as Primitive from '@radix-ui/react-dropdown-menu'
import type { ComponentProps } from 'react'
import { cn } from '../foundations/class-names.ts'
import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import type { Icon } from '../icons/create-icon.tsx'
import { Check } from '../icons/icon-set.tsx'
import { keepFromOwner } from '../surfaces/layers/keep-from-owner.ts'
import { floatingPanel, floatingRow } from './floating-panel.ts'

export type ActionsMenuProps = ComponentProps<typeof Primitive.Root>

/** Holds an `ActionsMenuTrigger` and an `ActionsMenuContent`. */
export const ActionsMenu = (attributes: ActionsMenuProps) => <Primitive.Root {...attributes} />

export type ActionsMenuTriggerProps = Omit<ComponentProps<typeof Primitive.Trigger>, 'asChild'>

/** Its one child element, such as an `IconButton` or a `ListItem`, opens the menu. */
export const ActionsMenuTrigger = (attributes: ActionsMenuTriggerProps) => (
  <Primitive.Trigger asChild data-slot="menu-trigger" {...attributes} />
)

export type ActionsMenuContentProps = ComponentProps<typeof Primitive.Content> & {
  /** Makes it exactly as wide as its trigger. */
  matchWidth?: boolean
}

export const ActionsMenuContent = ({
  matchWidth = false,
  className,
  ...attributes
}: ActionsMenuContentProps) => (
  <Primitive.Portal>
    <Primitive.Content
      data-slot="menu-content"
      side="bottom"
      align="end"
      sideOffset={4}
      collisionPadding={8}
      onClick={keepFromOwner}
      className={cn(
        floatingPanel,
        'scrollbar-custom max-h-(--radix-dropdown-menu-content-available-height) min-w-176 overflow-y-auto p-4',
        matchWidth && 'w-(--radix-dropdown-menu-trigger-width)',
        className,
      )}
      {...attributes}
    />
  </Primitive.Portal>
)

const colors = { base: '', red: 'text-error' }

export type ActionsMenuItemProps = Omit<ComponentProps<typeof Primitive.Item>, 'asChild'> & {
  icon?: Icon
  appearance?: keyof typeof colors
}

export const ActionsMenuItem = ({
  icon: Icon,
  appearance = 'base',
  disabled = false,
  onClick,
  className,
  children,
  ...attributes
}: ActionsMenuItemProps) => (
  <Primitive.Item
    data-slot="menu-item"
    disabled={disabled}
    // The primitive would call it all the same.
    onClick={disabled ? undefined : onClick}
    className={cn(colors[appearance], floatingRow, className)}
    {...attributes}
  >
    <DisabledProvider value={{ disabled }}>
      {Icon && <Icon size={20} />}
      {children}
    </DisabledProvider>
  </Primitive.Item>
)

/** One choice out of several: `value` and `onValueChange`. */
export const ActionsMenuRadioGroup = (attributes: ComponentProps<typeof Primitive.RadioGroup>) => (
  <Primitive.RadioGroup {...attributes} />
)

export type ActionsMenuRadioItemProps = Omit<ComponentProps<typeof Primitive.RadioItem>, 'asChild'>

export const ActionsMenuRadioItem = ({
  className,
  children,
  ...attributes
}: ActionsMenuRadioItemProps) => (
  <Primitive.RadioItem data-slot="menu-item" className={cn(floatingRow, className)} {...attributes}>
    {children}
    <Primitive.ItemIndicator className="ms-auto flex">
      <Check size={20} />
    </Primitive.ItemIndicator>
  </Primitive.RadioItem>
)
