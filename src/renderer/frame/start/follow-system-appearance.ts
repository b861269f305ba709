import { setOSDarkMode } from '#renderer/shell/store/application.slice.ts'
import type { AppStore } from '#renderer/shell/store/renderer-state.ts'

/** The system may turn dark in the evening, while the wallet runs. */
export function followSystemAppearance({ dispatch }: Pick<AppStore, 'dispatch'>): void {
  const dark = matchMedia('(prefers-color-scheme: dark)')
  dark.addEventListener('change', ({ matches }) => void dispatch(setOSDarkMode(matches)))
}
