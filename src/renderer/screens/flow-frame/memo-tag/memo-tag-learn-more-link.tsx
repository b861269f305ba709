import { useTranslation } from '#core/display/use-translation.ts'
import { UiLink, type UiLinkProps } from '#design/older/kit/elements/ui-link.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

export type MemoTagLearnMoreLinkProps = Pick<
  UiLinkProps,
  'size' | 'color' | 'style' | 'Icon' | 'alwaysUnderline'
> & {
  /** `getPageUrl('memoTag.learnMore')`. Without it there is no link. */
  url: string | undefined
}

export function MemoTagLearnMoreLink({
  url,
  size = 'small',
  color = 'neutral.c80',
  ...link
}: MemoTagLearnMoreLinkProps) {
  const { t } = useTranslation()
  const localizedUrl = useLocalizedWebsiteUrl(url)
  if (!localizedUrl) return null
  return (
    <UiLink size={size} color={color} onClick={() => openURL(localizedUrl)} {...link}>
      {t('common.memoTag.learnMore')}
    </UiLink>
  )
}
