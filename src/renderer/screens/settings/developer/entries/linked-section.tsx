import type { ComponentType } from 'react'
import { useLocation } from 'react-router'
import { DeveloperExpandableSection } from '../developer-expandable-section.tsx'

type Props = { title: string; Panel: ComponentType<{ expanded: boolean }> }

/** A section that a way here can ask to find open, also when the page is already shown. */
export function LinkedSection(props: Props) {
  const { state, key } = useLocation()
  const isWanted = Boolean(state?.shouldOpenFeatureFlags)
  return (
    <DeveloperExpandableSection key={isWanted ? key : ''} initiallyExpanded={isWanted} {...props} />
  )
}
