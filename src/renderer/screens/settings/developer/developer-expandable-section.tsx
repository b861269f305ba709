import { type ComponentType, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { SettingsSectionRow } from '../rows/settings-section.tsx'

type DeveloperExpandableSectionProps = {
  title: string
  /** Draws a short description, and its whole tool while expanded. */
  Panel: ComponentType<{ expanded: boolean }>
  initiallyExpanded?: boolean
  dataTestId?: string
}

export function DeveloperExpandableSection(props: DeveloperExpandableSectionProps) {
  const { title, Panel, initiallyExpanded = false, dataTestId } = props
  const { t } = useTranslation()
  const [expanded, setExpanded] = useState(initiallyExpanded)
  return (
    <SettingsSectionRow
      wide
      title={title}
      desc={<Panel expanded={expanded} />}
      {...(dataTestId && { dataTestId })}
    >
      <ActionButton
        size="sm"
        appearance="accent"
        aria-expanded={expanded}
        aria-label={`${t(expanded ? 'settings.developer.hide' : 'settings.developer.show')}: ${title}`}
        onClick={() => setExpanded(!expanded)}
      >
        {t(expanded ? 'settings.developer.hide' : 'settings.developer.show')}
      </ActionButton>
    </SettingsSectionRow>
  )
}
