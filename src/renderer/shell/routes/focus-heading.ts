export const findHeading = () =>
  document.querySelector<HTMLElement>('main h1') ?? document.querySelector('h1')

/**
 * Gives the heading the focus when what had it has gone. Otherwise a screen reader says nothing of the new
 * page, and the keyboard begins at the top.
 */
export function focusHeading(): void {
  const heading = findHeading()
  if (!heading || !isFocusLeftBehind()) return
  heading.tabIndex = -1
  heading.style.outline = 'none'
  heading.focus({ preventScroll: true })
}

/** Unless a dialog is open, or a field of the new page has taken it. */
function isFocusLeftBehind(): boolean {
  return !document.activeElement?.closest('main, [role=dialog], [role=menu]')
}
