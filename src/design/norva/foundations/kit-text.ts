import { createContext, use } from 'react'
import { useTranslation } from 'react-i18next'

export const KitLocale = createContext<string | undefined>(undefined)

/** Of the user's numbers, which may be written otherwise than the language of the texts has it. */
export const NumberLocale = createContext<string | undefined>(undefined)

/** The lookup for the kit's own texts, such as `components.banner.closeAriaLabel`. */
export function useKitText() {
  const locale = use(KitLocale)
  const { i18n, t } = useTranslation()
  return locale ? i18n.getFixedT(locale) : t
}
