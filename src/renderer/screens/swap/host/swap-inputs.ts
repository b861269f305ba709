import { toAppInputs } from '#renderer/screens/platform/catalogue/app-inputs.ts'
import type { RendererState } from '#renderer/shell/store/renderer-state.ts'
import {
  counterValueCurrencySelector,
  languageSelector,
  themeSelector,
} from '#renderer/shell/store/settings/settings-selectors.ts'
import type { AppInputs } from '#wallet-api/manifests/app-url.ts'
import type { KovaAppManifest } from '#wallet-api/types/kova-app-manifest.ts'

/** What the swap's page starts with: the user's settings, and what is to be swapped. */
export function toSwapInputs(
  manifest: KovaAppManifest,
  asked: Record<string, unknown> = {},
  state: RendererState,
): AppInputs {
  const { defaultCurrency, defaultToken, ...others } = asked
  const wanted = { ...others, ...Object(defaultCurrency), ...Object(defaultToken) }
  return {
    theme: themeSelector(state),
    lang: languageSelector(state),
    currencyTicker: counterValueCurrencySelector(state).ticker,
    ...toAppInputs(wanted, manifest, state),
  }
}
