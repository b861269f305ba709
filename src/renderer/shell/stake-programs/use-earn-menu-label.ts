import { useTranslation } from '#core/display/use-translation.ts'
import { getParsedSystemLocale } from '#renderer/shell/i18n/app-locale.ts'

/** British rules want another word, whatever the language. */
export function useEarnMenuLabel(): string {
  const { t } = useTranslation()
  const isInBritain = getParsedSystemLocale().region === 'GB'
  return t(isInBritain ? 'accounts.contextMenu.yield' : 'accounts.contextMenu.earn')
}
