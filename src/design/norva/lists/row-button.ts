import type { HTMLAttributes } from 'react'
import { getClickableProps } from '../foundations/clickable-props.ts'

type Attributes = HTMLAttributes<HTMLDivElement>
type State = { isDisabled: boolean; isSelected: boolean | undefined }

/**
 * Makes a row or card act as one button when it has a click to answer or a menu to open. Without
 * either it keeps the attributes that it was given.
 */
export function rowButtonProps(own: Attributes, { isDisabled, isSelected }: State): Attributes {
  const isButton = Boolean(own.onClick ?? own['aria-haspopup'])
  const disabled = { 'aria-disabled': isDisabled || undefined }
  if (!isButton) return { ...own, ...disabled }

  const { onClick, onKeyDown, role = 'button', tabIndex = 0, ...others } = own
  // Other roles, such as a radio button, have their own word for what is chosen.
  const selected = role === 'button' ? { 'aria-pressed': isSelected } : {}
  if (isDisabled) return { role, ...selected, ...others, ...disabled, ...withoutPointer }

  const clickable = getClickableProps({ onClick })
  return {
    ...clickable,
    role,
    tabIndex,
    ...selected,
    ...others,
    onKeyDown(event) {
      onKeyDown?.(event)
      if (!event.defaultPrevented) clickable.onKeyDown?.(event)
    },
  }
}

/** A menu opens when the pointer goes down on its trigger. */
const withoutPointer: Attributes = { onPointerDown: undefined }
