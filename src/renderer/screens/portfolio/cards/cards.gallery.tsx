import { type ReactNode, useState } from 'react'
import { Provider } from 'react-redux'
import { setOverride } from '#core/feature-flags/feature-flags.ts'
import { ContentCardsLocation } from '#renderer/shell/content-cards/content-cards-location.tsx'
import {
  addLocalContentCards,
  setActionCards,
  setBottomPortfolioCards,
  setPortfolioCards,
} from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { createStore } from '#renderer/shell/store/create-store.ts'
import { ActionCard } from './action-cards/action-card.tsx'
import { PortfolioActionCards } from './action-cards/portfolio-action-cards.tsx'
import { ContentCarousel } from './carousel/content-carousel.tsx'
import { PortfolioBottomCarousel } from './portfolio-bottom-carousel.tsx'
import { PortfolioTopCarousel } from './portfolio-top-carousel.tsx'

const picture = `data:image/svg+xml,${encodeURIComponent(
  '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 72 72"><rect x="8" y="24" width="56" height="24" rx="8" fill="#7469c9"/></svg>',
)}`

const offers = [
  { id: '1', title: 'A new home for your keys', description: 'See it before anyone else.' },
  { id: '2', title: 'Swap without a detour', icon: 'Gift', description: 'Pay no fee until May.' },
  { id: '3', title: 'Better backups', image_background: picture },
]

function Campaigns({ children, hasGrid = false }: { children: ReactNode; hasGrid?: boolean }) {
  const [store] = useState(() => {
    const store = createStore()
    const params = { brazePlacement: hasGrid }
    store.dispatch(setOverride({ key: 'zvwWallet40', value: { enabled: true, params } }))
    store.dispatch(setPortfolioCards(offers))
    store.dispatch(setBottomPortfolioCards([...offers, { id: '4', title: 'Refer a friend' }]))
    store.dispatch(
      setActionCards([
        {
          id: '1',
          title: 'Update your device',
          description: 'The new version signs faster.',
          image: picture,
          mainCta: 'Update',
          secondaryCta: 'Later',
        },
        { id: '2', title: 'Take a tour', mainCta: 'Begin' },
      ]),
    )
    store.dispatch(
      addLocalContentCards({
        category: {
          id: 'devices',
          categoryId: 'alwayson',
          title: 'Devices',
          location: 'portfolio',
          cardsType: 'small_square',
          cardsLayout: 'carousel',
          isDismissable: true,
        },
        cards: ['Pello C', 'Tavro', 'Mirel', 'Kyra', 'Pello B', 'Pello A', 'Case'].map(
          (title, order) => ({
            id: title,
            extras: {
              categoryId: 'alwayson',
              type: 'small_square',
              title,
              order: String(order),
              media: picture,
              link: 'taliso-kova://market',
              ...(order % 2 ? { subDescription: 'from $79' } : { tag: '-20%' }),
            },
          }),
        ),
      }),
    )
    return store
  })
  return (
    <Provider store={store}>
      <div className="flex flex-col gap-32">{children}</div>
    </Provider>
  )
}

export const Top = () => (
  <Campaigns>
    <PortfolioTopCarousel />
    <PortfolioTopCarousel
      leadingSlide={<ActionCard title="Leading" actions={{ primary: { action: () => {} } }} />}
    />
  </Campaigns>
)

export const Bottom = () => (
  <Campaigns>
    <PortfolioActionCards />
    <ContentCardsLocation locationId="portfolio" />
    <PortfolioBottomCarousel />
  </Campaigns>
)

export const Grid = () => (
  <Campaigns hasGrid>
    <PortfolioTopCarousel />
  </Campaigns>
)

export function Movements() {
  const [movements, setMovements] = useState('')
  return (
    <>
      <ContentCarousel
        autoPlay={500}
        onNext={() => setMovements(before => `${before} next`)}
        onPrev={() => setMovements(before => `${before} prev`)}
      >
        {['One', 'Two', 'Three'].map(title => (
          <ActionCard key={title} title={title} actions={{ primary: { action: () => {} } }} />
        ))}
      </ContentCarousel>
      <output>{movements}</output>
    </>
  )
}
