import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'

type Props = { title: string; desc: ReactNode; to: string; button?: string }

/** A row that leads to a page. */
export function PageRow({ title, desc, to, button }: Props) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const label = button ?? t('settings.developer.open')
  return (
    <SettingsSectionRow title={title} desc={desc}>
      <ActionButton
        size="sm"
        appearance="accent"
        aria-label={`${label}: ${title}`}
        onClick={() => navigate(to)}
      >
        {label}
      </ActionButton>
    </SettingsSectionRow>
  )
}
