import type { ReactNode } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { LocalizedErrorText } from '#design/older/form/localized-error-text.tsx'
import { UiLink } from '#design/older/kit/elements/ui-link.tsx'
import { Text } from '#design/older/layout/text.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import type { TypedDomain } from './use-typed-domain.ts'

/** Says which address a name stands for, or which name an address has. */
export function DomainNotice({ resolution, ...domain }: TypedDomain) {
  const { t } = useTranslation()
  if (resolution?.type === 'forward')
    return (
      <Notice>
        {t('send.steps.recipient.domainService.resolve')}{' '}
        <Text ff="Inter|SemiBold" color="neutral.c100" data-testid="ens-address-sendModal">
          {resolution.address}
        </Text>
      </Notice>
    )
  if (resolution) {
    const helpUrl = getPageUrl('ens')
    return (
      <Notice>
        {t('send.steps.recipient.domainService.reverse', { domain: resolution.domain })}{' '}
        {helpUrl && (
          <UiLink size="small" alwaysUnderline onClick={() => openURL(helpUrl)}>
            {t('send.steps.recipient.domainService.supportLink')}
          </UiLink>
        )}
      </Notice>
    )
  }
  // What is no name is for the chain to judge.
  if (domain.error && domain.isName)
    return (
      <Notice color="pearl">
        <LocalizedErrorText error={domain.error} />{' '}
        <LocalizedErrorText error={domain.error} field="description" />
      </Notice>
    )
  return null
}

/** The chain can only say that a name is no address. */
export function hasOwnNotice({ isName, isPending, error }: TypedDomain): boolean {
  return isName && (isPending || error !== undefined)
}

function Notice({ color, children }: { color?: string; children: ReactNode }) {
  return (
    <Text as="p" role="status" fontSize={3} color={color ?? 'neutral.c70'}>
      {children}
    </Text>
  )
}
