import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { GenericAwarenessModalDialog } from '#renderer/engagement/awareness/generic-awareness-modal-dialog.tsx'
import { AnalyticsOptInScreen } from '#renderer/engagement/consent/analytics-opt-in-screen.tsx'
import { AnnouncementCard } from '#renderer/engagement/information-centre/announcements/announcement-card.tsx'
import {
  IncidentsPanel,
  ServiceStatusAllClear,
} from '#renderer/engagement/information-centre/incidents-panel.tsx'
import { openProductTour } from '#renderer/engagement/tours/open-product-tour.ts'
import { PortfolioProductTour } from '#renderer/engagement/tours/product-tour.tsx'
import { NotificationCard } from '#renderer/engagement/upsell/notification-card.tsx'
import { RestovaUpsellTrigger } from '#renderer/engagement/upsell/restova-upsell-trigger.tsx'
import { setGenericAwarenessModalContentCards } from '#renderer/shell/content-cards/awareness-modal.slice.ts'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import { ModalHost } from '#renderer/shell/modals/modal-host.tsx'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { openModal } from '#renderer/shell/store/modals.slice.ts'
import type { AppDispatch } from '#renderer/shell/store/renderer-state.ts'

type Props = { prepare?(dispatch: AppDispatch): void; children: ReactNode }

function InStore({ prepare, children }: Props) {
  const [store] = useState(() => {
    const store = createStore()
    prepare?.(store.dispatch)
    return store
  })
  return <Provider store={store}>{children}</Provider>
}

const nothing = () => {}

export const OptInScreen = () => (
  <InStore>
    <AnalyticsOptInScreen onDone={nothing} />
  </InStore>
)

export const ProductTour = () => (
  <InStore prepare={dispatch => dispatch(openProductTour())}>
    <PortfolioProductTour />
  </InStore>
)

const message = {
  id: 'a',
  title: 'Names in place of addresses, for all the people whom you pay again and again',
  subtitle: 'Save an address once, and pay people by their name from then on.',
  imageUrlLight: '',
  imageUrlDark: '',
  primaryButtonLabel: 'Open contacts',
  primaryButtonLink: 'taliso-kova://contacts',
  secondaryButtonLabel: 'Learn more',
  secondaryButtonLink: 'https://example.org',
}
const items = [
  { icon: 'User', title: 'Contacts', subtitle: 'They stay on your computer.' },
  { icon: 'unheard of', title: 'No icon', subtitle: 'A name that the wallet does not know.' },
]

const Awareness = ({ layout }: { layout: string }) => (
  <InStore
    prepare={dispatch => {
      dispatch(setGenericAwarenessModalContentCards([{ ...message, layout, items }]))
      dispatch(openGenericAwarenessModal({ campaignId: 'a' }))
    }}
  >
    <GenericAwarenessModalDialog />
  </InStore>
)

export const FeatureIntro = () => <Awareness layout="feature_intro" />
export const Prompt = () => <Awareness layout="prompt" />

export const RestovaPrompt = () => (
  <InStore>
    <RestovaUpsellTrigger />
  </InStore>
)

const incident = {
  id: 'a',
  name: 'Prices are late',
  shortlink: 'https://example.org',
  incident_updates: [{ body: 'We know why, and are at it.' }, { body: 'We look into it.' }],
  components: [],
}

export const Notices = () => (
  <InStore>
    <div className="flex w-480 flex-col gap-24">
      <AnnouncementCard title="News" text="Something is new." isRead={false} />
      <AnnouncementCard level="warning" icon="warning" title="Careful" text="Read this." isRead />
      <NotificationCard isHighlighted icon="Pello" title="An offer" description="For you." />
      <NotificationCard icon="Warning" title="A notice" description="For all." />
      <IncidentsPanel incidents={[incident]} />
      <ServiceStatusAllClear isKnown={false} />
    </div>
  </InStore>
)

export const UpdatedTerms = () => (
  <InStore prepare={dispatch => dispatch(openModal('MODAL_UPDATED_TERMS'))}>
    <ModalHost />
  </InStore>
)

export const SystemLanguage = () => (
  <InStore prepare={dispatch => dispatch(openModal('MODAL_SYSTEM_LANGUAGE', { osLanguage: 'fr' }))}>
    <ModalHost />
  </InStore>
)
