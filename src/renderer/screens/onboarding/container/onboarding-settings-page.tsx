import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ArrowLeft } from '#design/norva/icons/icon-set.tsx'
import { PageOf } from '#renderer/shell/routes/page-of.tsx'

/** The settings, for those who need one before their device is set up. */
export default function OnboardingSettingsPage() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  return (
    <div className="flex flex-col items-start gap-24">
      <ActionButton
        size="sm"
        appearance="no-background"
        icon={ArrowLeft}
        onClick={() => navigate('/onboarding')}
      >
        {t('common.back')}
      </ActionButton>
      <div className="w-full">
        <PageOf path="/settings" />
      </div>
    </div>
  )
}
