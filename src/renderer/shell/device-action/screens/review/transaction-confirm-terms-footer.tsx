import { Trans } from 'react-i18next'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { TermsLink } from '../terms-link.tsx'
import type { SigningProps } from './signing-props.ts'

/** Whoever signs for an embedded app accepts its terms. */
export function TransactionConfirmTermsFooter(
  props: Pick<SigningProps, 'manifestId' | 'manifestName'>,
) {
  const { manifestId, manifestName } = props
  const termsUrl = manifestId && getPageUrl(`terms:${manifestId}`)
  if (!termsUrl) return null
  const privacyUrl = getPageUrl(`privacy:${manifestId}`)
  return (
    <p className="w-full border-t border-muted-subtle pt-16 body-3 text-muted">
      <Trans
        i18nKey={
          privacyUrl
            ? 'TransactionConfirm.termsAndConditionsWithPrivacy'
            : 'TransactionConfirm.termsAndConditions'
        }
        values={{ appName: manifestName ?? manifestId }}
        components={[termsUrl, privacyUrl ?? ''].map(url => <TermsLink key={url} url={url} />)}
      />
    </p>
  )
}
