import { useTranslation } from '#core/display/use-translation.ts'
import type { Account } from '#core/model/account.ts'
import { getFamilyUiModule } from '#renderer/shell/families/family-ui-modules.ts'

/** Some families have a word of their own for tokens. */
export function useTokenWording({ currency }: Account) {
  const { t } = useTranslation()
  const { family, name: currencyName } = currency
  const tokenList = getFamilyUiModule(family)?.tokenList
  const prefix = tokenList?.hasSpecificTokenWording ? `tokensList.${family}` : 'tokensList'
  return {
    title: t(`${prefix}.title`),
    placeholder: t(`${prefix}.placeholder`, { currencyName }),
    link: t(`${prefix}.link`),
    seeTokens: (tokenCount: number) => t(`${prefix}.seeTokens`, { tokenCount, count: tokenCount }),
    hideTokens: (tokenCount: number) => t(`${prefix}.hideTokens`, { tokenCount }),
  }
}
