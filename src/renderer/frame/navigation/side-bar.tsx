import { type ComponentPropsWithRef, type MouseEvent, type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import {
  KitTooltip,
  KitTooltipContent,
  KitTooltipTrigger,
} from '#design/norva/controls/tooltip.tsx'
import { cn } from '#design/norva/foundations/class-names.ts'
import { useDisabledContext } from '#design/norva/foundations/disabled-scope.tsx'
import { createSafeContext } from '#design/norva/foundations/safe-context.tsx'
import { useControllableState } from '#design/norva/foundations/use-controllable-state.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { ExpandLeft, ExpandRight } from '#design/norva/icons/icon-set.tsx'

type SideBarState = {
  collapsed: boolean
  setCollapsed(collapsed: boolean): void
  /** The value of an item; the empty text for none. */
  active: string
  onActiveChange(value: string): void
}

const [SideBarProvider, useSideBar] = createSafeContext<SideBarState>('SideBar')

export type SideBarProps = ComponentPropsWithRef<'nav'> & {
  collapsed?: boolean
  defaultCollapsed?: boolean
  onCollapsedChange?(collapsed: boolean): void
  active?: string
  defaultActive?: string
  onActiveChange?(value: string): void
}

/** Holds `SideBarItem`s and a `SideBarCollapseToggle`. */
export function SideBar(props: SideBarProps) {
  const { collapsed, defaultCollapsed = false, onCollapsedChange, ...rest } = props
  const { active, defaultActive = '', onActiveChange, className, ...attributes } = rest
  const { t } = useTranslation()
  const [isCollapsed, setCollapsed] = useControllableState({
    prop: collapsed,
    defaultProp: defaultCollapsed,
    onChange: onCollapsedChange,
  })
  const [activeValue, setActive] = useControllableState({
    prop: active,
    defaultProp: defaultActive,
    onChange: onActiveChange,
  })
  return (
    <SideBarProvider
      value={{
        collapsed: isCollapsed,
        setCollapsed,
        active: activeValue,
        onActiveChange: setActive,
      }}
    >
      <nav
        aria-label={t('components.sideBar.navigationAriaLabel')}
        className={cn(
          'flex flex-col gap-4 p-12 transition-[width] duration-200',
          isCollapsed ? 'w-72' : 'w-224',
          className,
        )}
        {...attributes}
      />
    </SideBarProvider>
  )
}

export type SideBarItemProps = Omit<ComponentPropsWithRef<'button'>, 'value' | 'children'> & {
  value: string
  icon: Icon
  /** In place of `icon` while the item is active. */
  activeIcon?: Icon
  label?: ReactNode
  /** What the collapsed bar tells of the item; its label when left out. */
  tooltipContent?: ReactNode
}

export function SideBarItem(props: SideBarItemProps) {
  const { value, icon, activeIcon = icon, label, tooltipContent, disabled, ...attributes } = props
  const { onClick, className, ...rest } = attributes
  const { active, onActiveChange } = useSideBar({
    consumerName: 'SideBarItem',
    contextRequired: true,
  })
  const isDisabled = useDisabledContext({ consumerName: 'SideBarItem', mergeWith: { disabled } })
  const isActive = active === value

  function choose(event: MouseEvent<HTMLButtonElement>) {
    if (isDisabled) return
    onClick?.(event)
    onActiveChange(value)
  }

  return (
    <SideBarButton
      icon={isActive ? activeIcon : icon}
      label={label}
      tooltip={tooltipContent || label}
      aria-current={isActive ? 'page' : undefined}
      // It keeps the focus and its tooltip, or nobody could learn what it is.
      aria-disabled={isDisabled || undefined}
      onClick={choose}
      className={cn(
        isActive && 'bg-muted-transparent body-2-semi-bold text-base',
        isDisabled && 'cursor-default text-disabled hover:text-disabled',
        className,
      )}
      {...rest}
    />
  )
}

export type SideBarCollapseToggleProps = Omit<ComponentPropsWithRef<'button'>, 'children'> & {
  tooltipContent?: ReactNode
}

export function SideBarCollapseToggle(props: SideBarCollapseToggleProps) {
  const { tooltipContent, onClick, ...attributes } = props
  const { t } = useTranslation()
  const { collapsed, setCollapsed } = useSideBar({
    consumerName: 'SideBarCollapseToggle',
    contextRequired: true,
  })
  const label = t(`components.sideBar.${collapsed ? 'expand' : 'collapse'}AriaLabel`)
  return (
    <SideBarButton
      icon={collapsed ? ExpandRight : ExpandLeft}
      aria-label={label}
      aria-expanded={!collapsed}
      tooltip={tooltipContent ?? label}
      onClick={event => {
        onClick?.(event)
        setCollapsed(!collapsed)
      }}
      {...attributes}
    />
  )
}

type SideBarButtonProps = ComponentPropsWithRef<'button'> & {
  icon: Icon
  label?: ReactNode
  tooltip: ReactNode
}

/** The icon keeps its place while the bar changes its width. */
function SideBarButton(props: SideBarButtonProps) {
  const { icon: Icon, label, tooltip, className, ...attributes } = props
  const { collapsed } = useSideBar({ consumerName: 'SideBarButton', contextRequired: true })
  const [isPointedAt, setPointedAt] = useState(false)
  return (
    <KitTooltip
      open={collapsed && isPointedAt}
      // The wide bar shows no label that could be closed again.
      onOpenChange={isOpen => setPointedAt(collapsed && isOpen)}
    >
      <KitTooltipTrigger>
        <button
          type="button"
          className={cn(
            'flex h-44 shrink-0 cursor-pointer items-center gap-12 overflow-hidden rounded-sm px-14 text-start body-2 text-muted transition-colors select-none',
            'outline-focus hover:text-base focus-visible:outline-2 active:bg-base-transparent-pressed',
            className,
          )}
          {...attributes}
        >
          <Icon size={20} />
          {label && (
            <span className={cn('min-w-0 truncate transition-opacity', collapsed && 'opacity-0')}>
              {label}
            </span>
          )}
        </button>
      </KitTooltipTrigger>
      <KitTooltipContent side="right" sideOffset={8}>
        {tooltip}
      </KitTooltipContent>
    </KitTooltip>
  )
}
