let enabled = false

/** Whether the user moves the focus by keyboard, so that elements show it. */
export const isKeyboardFocusEnabled = (): boolean => enabled

export function enableKeyboardFocus(): void {
  enabled = true
}

export function disableKeyboardFocus(): void {
  enabled = false
}

/** Tab turns the flag on, the pointer turns it off. Gives the end of it. */
export function followKeyboardFocus(): () => void {
  const enableOnTab = ({ key }: KeyboardEvent) => key === 'Tab' && enableKeyboardFocus()
  // Both come before the focus that they cause.
  window.addEventListener('keydown', enableOnTab, true)
  window.addEventListener('pointerdown', disableKeyboardFocus, true)
  return () => {
    window.removeEventListener('keydown', enableOnTab, true)
    window.removeEventListener('pointerdown', disableKeyboardFocus, true)
  }
}
