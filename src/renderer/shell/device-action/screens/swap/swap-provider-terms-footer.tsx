import { Trans } from 'react-i18next'
import { ownValue } from '#core/collections/own-value.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { TermsLink } from '../terms-link.tsx'

type SwapProviderTerms = {
  /** The provider's name as users know it. */
  providerName: string
  termsOfUseUrl?: string | undefined
  usefulUrls?: string[] | undefined
  sponsored?: boolean
  /** Names the terms also when nobody knows their address. */
  isNeeded?: boolean
}

/** Whoever swaps accepts the provider's terms. */
export function SwapProviderTermsFooter(props: SwapProviderTerms) {
  const { providerName, termsOfUseUrl, usefulUrls = [], sponsored, isNeeded = false } = props
  const { t } = useTranslation()
  const isKycNamed = useFeature('kfbSwapKovaAppKycWarning').enabled
  const isDetailed = useFeature('kfbSwapDetailedView').enabled
  if (!termsOfUseUrl && !isNeeded) return null
  const ownText =
    termsOfUseUrl && isKycNamed && ownValue(textsWithUsefulUrls(isDetailed), providerName)
  const key = ownText || ownValue(textsWithTerms, providerName) || 'acceptTerms'
  return (
    <p className="body-3 text-muted">
      <Trans
        i18nKey={`DeviceAction.swap.${key}`}
        values={{ provider: providerName }}
        components={(ownText ? usefulUrls : [termsOfUseUrl]).map(url =>
          url ? <TermsLink key={url} url={url} /> : <span key="terms" />,
        )}
      />
      {sponsored && ` ${t('DeviceAction.swap.acceptTermsSponsored')}`}
    </p>
  )
}

const textsWithTerms: Record<string, string> = {
  Exodus: 'exodusAcceptTerms',
  'NEAR Intents': 'nearIntentsAcceptTerms',
}

const textsWithUsefulUrls = (isDetailed: boolean): Record<string, string> => ({
  Changelly: isDetailed ? 'changellyAcceptTerms' : 'changellySimplifiedAcceptTerms',
  CIC: 'cicAcceptTerms',
})
