/** A list or an explanation that the focused element has opened. It takes Escape for itself. */
export const isPopupOpen = (): boolean =>
  document.activeElement?.matches(':is([role=combobox], [data-popover])[aria-expanded=true]') ??
  false
