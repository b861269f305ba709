import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { getEnv } from '#core/env/env.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'

/** The way to the tools that only a variable opens. */
export function Section() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  if (!getEnv('DEVELOPER_TOOLS')) return null
  return (
    <SettingsSectionRow
      title={t('settings.developer.tools.title')}
      desc={t('settings.developer.tools.desc')}
    >
      <ActionButton size="sm" appearance="accent" onClick={() => navigate('/devtools')}>
        {t('settings.developer.open')}
      </ActionButton>
    </SettingsSectionRow>
  )
}
