import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'

type Props = { error: Error; retry(): void }

export function FailedScreen({ error, retry }: Props) {
  const { t } = useTranslation()
  const title = useErrorText(error)
  const description = useErrorText(error, 'description')
  return (
    <MessagePage icon={Warning} appearance="warning" title={title} description={description}>
      <ActionButton onClick={retry}>{t('common.tryAgain')}</ActionButton>
    </MessagePage>
  )
}
