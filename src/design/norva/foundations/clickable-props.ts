import type { HTMLAttributes, KeyboardEvent, MouseEventHandler } from 'react'

/** What makes a card act as a button. Without `onClick` it stays a plain card. */
export function getClickableProps<T extends HTMLElement>({
  onClick,
}: {
  onClick?: MouseEventHandler<T>
}): HTMLAttributes<T> {
  return onClick ? { role: 'button', tabIndex: 0, onClick, onKeyDown: clickByKey } : {}
}

function clickByKey(event: KeyboardEvent<HTMLElement>) {
  // Buttons inside the card answer their own keys.
  if (event.target !== event.currentTarget || event.repeat) return
  if (event.key !== 'Enter' && event.key !== ' ') return
  event.preventDefault() // a space would scroll the page
  event.currentTarget.click()
}
