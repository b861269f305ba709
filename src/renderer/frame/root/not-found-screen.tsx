import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Compass } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'

export function NotFoundScreen() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <MessagePage icon={Compass} title={t('notFound.title')} description={t('notFound.description')}>
      <ActionButton onClick={() => navigate('/', { replace: true })}>
        {t('notFound.toPortfolio')}
      </ActionButton>
    </MessagePage>
  )
}
