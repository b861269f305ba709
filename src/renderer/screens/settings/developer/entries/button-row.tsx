import type { ReactNode } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SettingsSectionRow } from '../../rows/settings-section.tsx'

type Props = { title: string; desc: ReactNode; button: string; onClick(): void }

/** Many rows have the same button, so its name tells the row too. */
export const ButtonRow = ({ title, desc, button, onClick }: Props) => (
  <SettingsSectionRow title={title} desc={desc}>
    <ActionButton
      size="sm"
      appearance="accent"
      aria-label={`${button}: ${title}`}
      onClick={onClick}
    >
      {button}
    </ActionButton>
  </SettingsSectionRow>
)
