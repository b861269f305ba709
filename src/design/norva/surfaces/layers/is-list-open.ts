/** Escape then closes the list of the field that has the focus, which does so itself. */
export const isListOpen = (): boolean =>
  document.activeElement?.matches('[role=combobox][aria-expanded=true]') ?? false
