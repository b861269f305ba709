import { useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { BackButton } from './blocks.tsx'
import { CardSessionSection } from './card-session-section.tsx'
import { DetailsView } from './details-view.tsx'
import { MappingView } from './mapping-view.tsx'
import { OnboardingView } from './onboarding-view.tsx'
import { ReorderSection } from './reorder-section.tsx'
import { SeenSections } from './seen-sections.tsx'
import { TransactionsView } from './transactions-view.tsx'
import { WalletsView } from './wallets-view.tsx'

const views = {
  Wallets: WalletsView,
  Onboarding: OnboardingView,
  Transactions: TransactionsView,
  Details: DetailsView,
  Mapping: MappingView,
}
type View = keyof typeof views

export function CardTool() {
  const [view, setView] = useState<View>()
  const Open = view && views[view]
  if (Open) {
    return (
      <div className="flex flex-col items-stretch gap-16">
        <BackButton onClick={() => setView(undefined)} />
        <Open />
      </div>
    )
  }
  return (
    <div className="flex flex-col gap-16">
      <div className="flex flex-wrap gap-8">
        {(Object.keys(views) as View[]).map(name => (
          <ActionButton key={name} size="sm" appearance="gray" onClick={() => setView(name)}>
            {name}
          </ActionButton>
        ))}
      </div>
      <CardSessionSection />
      <ReorderSection />
      <SeenSections />
    </div>
  )
}
