import { useTranslation } from '#core/display/use-translation.ts'
import { getErrorHelpUrl, openURL } from '../../host/host.ts'
import { UiLink } from '../kit/elements/ui-link.tsx'

type ErrorField = 'title' | 'description'

export type LocalizedErrorTextProps = {
  error?: Error | null | undefined
  field?: ErrorField | undefined
  /** For errors without a text of their own. */
  fallback?: string | undefined
  noLink?: boolean | undefined
}

/** What an error means to the user: the text under its name, which may quote its fields. */
export function LocalizedErrorText(props: LocalizedErrorTextProps) {
  const { error, field = 'title', fallback, noLink } = props
  const text = useErrorText(error, field, fallback)
  const { t } = useTranslation()
  const helpUrl = error && !noLink && getErrorHelpUrl(error.name)
  return (
    <>
      {text}
      {text && helpUrl && (
        <>
          {' '}
          <UiLink
            color="inherit"
            textProps={inherited}
            alwaysUnderline
            onClick={() => openURL(helpUrl)}
          >
            {t('common.learnMore')}
          </UiLink>
        </>
      )}
    </>
  )
}

const inherited = { fontSize: 'inherit', fontWeight: 'inherit', lineHeight: 'inherit' }

/** The same text where an element does not fit. */
export function useErrorText(
  error: Error | null | undefined,
  field: ErrorField = 'title',
  fallback?: string,
): string {
  const { t, i18n } = useTranslation()
  if (!error) return ''
  const findKey = (part: ErrorField) =>
    [`errors.${error.name}.${part}`].find(key => i18n.exists(key))
  const key = findKey(field)
  // Some errors have another text where more is known.
  const { textContext: context } = error as { textContext?: string }
  if (key) return t(key, { context, replace: { ...error, message: error.message } })
  // A known error may say everything in its title.
  return fallback ?? (findKey('title') ? '' : t(`errors.generic.${field}`))
}
