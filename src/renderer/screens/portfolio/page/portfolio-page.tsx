import { useTranslation } from '#core/display/use-translation.ts'
import { ShieldCheck } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '../../../shell/layout/message-page.tsx'

export default function PortfolioPage() {
  const { t } = useTranslation()
  return (
    <MessagePage
      icon={ShieldCheck}
      title={t('portfolio.welcome.title')}
      description={t('portfolio.welcome.description')}
    />
  )
}
