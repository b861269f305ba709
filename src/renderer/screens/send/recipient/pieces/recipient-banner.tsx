import { useTranslation } from '#core/display/use-translation.ts'
import { isErrorNamed } from '#core/errors/typed-error.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useErrorTexts } from '../messages/use-error-texts.ts'

export type RecipientBannerProps =
  | { type: 'sanctioned' }
  | {
      type: 'error' | 'warning'
      /** Whose address it is about. */
      variant: 'sender' | 'recipient'
      error: Error | undefined
      /** Nobody needs to be told that they have not finished typing. */
      excludeRecipientRequired?: boolean
    }

export function RecipientBanner(props: RecipientBannerProps) {
  return props.type === 'sanctioned' ? <SanctionedBanner /> : <ProblemBanner {...props} />
}

function SanctionedBanner() {
  const { t } = useTranslation()
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('helpCenter'))
  return (
    <Banner
      role="alert"
      appearance="error"
      title="Flagged address"
      description={t('newSendFlow.sanctioned.description')}
      data-testid="sanctioned-address-banner"
      primaryAction={
        helpUrl && (
          <ActionButton size="sm" appearance="transparent" onClick={() => openURL(helpUrl)}>
            {t('newSendFlow.sanctioned.helpCenter')}
          </ActionButton>
        )
      }
    />
  )
}

type ProblemProps = Exclude<RecipientBannerProps, { type: 'sanctioned' }>

function ProblemBanner({ type, variant, error, excludeRecipientRequired }: ProblemProps) {
  const texts = useErrorTexts(error)
  if (!texts || (excludeRecipientRequired && isErrorNamed(error, 'RecipientRequired'))) return null
  return (
    <Banner {...texts} role="alert" appearance={type} data-testid={`${variant}-${type}-banner`} />
  )
}
