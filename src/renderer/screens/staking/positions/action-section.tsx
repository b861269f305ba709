import { useTranslation } from '#core/display/use-translation.ts'
import { BaseButton } from '#design/norva/controls/base-button.tsx'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import { LabelWithExternalIcon } from '#design/older/text-pieces/link-labels.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

type Props = {
  title: string
  description: string
  icon?: Icon
  action: string
  onClick(): void
  /** A page that tells more. */
  helpUrl?: string | undefined
}

/** On the account's page: says what the account could do or have, with the button for it. */
export function ActionSection({ title, description, icon, action, onClick, helpUrl }: Props) {
  const { t } = useTranslation()
  const url = useLocalizedWebsiteUrl(helpUrl)
  return (
    <section className="flex items-center gap-16 rounded-md bg-surface p-16">
      <div className="flex-1">
        <h3 className="body-1-semi-bold">{title}</h3>
        <p className="body-2 text-muted">{description}</p>
        {url && (
          <LabelWithExternalIcon label={t('delegation.howItWorks')} onClick={() => openURL(url)} />
        )}
      </div>
      <BaseButton size="sm" appearance="gray" icon={icon} onClick={onClick}>
        {action}
      </BaseButton>
    </section>
  )
}
