import { type ReactNode, useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { IconButton } from '#design/norva/controls/icon-button.tsx'
import { More } from '#design/norva/icons/icon-set.tsx'
import { CardArtwork } from '#renderer/screens/card-pieces/face/card-artwork.tsx'
import { useIsPayCardSignedIn } from '#renderer/screens/card-pieces/session/pay-card-auth.slice.ts'
import { hasNoCard, useCardStatus } from '#renderer/screens/card-pieces/session/use-card-status.ts'
import { CardAssetsSection } from './assets/card-assets-section.tsx'
import { useCardAssets } from './assets/use-card-assets.ts'
import { useCardLinkedWallets } from './assets/use-card-wallets.ts'
import { CardLoading } from './card-loading.tsx'
import { CardTransactionsSection } from './card-transactions-section.tsx'
import { CardUnreachable } from './card-unreachable.tsx'
import { CardDetailsSection } from './details/card-details-section.tsx'
import type { CardRewardTileProps } from './details/card-reward-tile.tsx'
import { CardMoreSheet } from './menu/card-more-sheet.tsx'
import { CardLoginView } from './sign-in/card-login-view.tsx'
import { CardOnboardingWidget } from './steps/card-onboarding-widget.tsx'

type Props = CardRewardTileProps & {
  /** Stays in sight below the card of a user who has signed in. */
  primaryAction?: { label: string; onPress(): void } | undefined
}

/** The payment card, on the page about paying. */
export function CardScreen({ primaryAction, ...rewards }: Props) {
  const { t } = useTranslation()
  const isSignedIn = useIsPayCardSignedIn()
  const title = t('payTab.card.title')
  return (
    <section aria-label={title} data-testid="pay-card" className="flex min-w-0 flex-col gap-16">
      {isSignedIn ? (
        <SignedIn title={title} {...rewards} />
      ) : (
        <>
          <CardHeader title={title} />
          <CardLoginView />
        </>
      )}
      <p data-testid="pay-card-disclaimer" className="body-3 text-pretty text-muted">
        {t('payTab.card.disclaimer')}
      </p>
      {isSignedIn && primaryAction && (
        <div className="sticky -bottom-40 z-1 bg-canvas py-16">
          <ActionButton size="lg" isFull onClick={primaryAction.onPress}>
            {primaryAction.label}
          </ActionButton>
        </div>
      )}
    </section>
  )
}

/** As high as the head of the page, beside which it may stand. */
const CardHeader = ({ title, children }: { title: string; children?: ReactNode }) => (
  <div className="flex min-h-40 items-center justify-between">
    <h2 className="heading-4-semi-bold">{title}</h2>
    {children}
  </div>
)

function SignedIn({ title, ...rewards }: CardRewardTileProps & { title: string }) {
  const { t } = useTranslation()
  const card = useCardStatus({
    refetchOnMountOrArgChange: true, // it may have been frozen elsewhere
  })
  const funds = useCardLinkedWallets()
  const assets = useCardAssets(funds)
  const [isMenuOpen, setMenuOpen] = useState(false)
  const openMenu = () => setMenuOpen(true)
  const topUp = assets.wallets.find(assets.canTopUp)
  const hasCard = card.data !== undefined
  return (
    <>
      <CardHeader title={title}>
        {!hasCard && (
          <IconButton
            size="sm"
            appearance="gray"
            icon={More}
            aria-label={t('payTab.cardMore.tile')}
            data-testid="card-more"
            onClick={openMenu}
          />
        )}
      </CardHeader>
      <CardOnboardingWidget funds={funds} topUp={topUp && (() => assets.openDetails(topUp))} />
      {hasCard ? (
        // Beside each other where the page has one column.
        <div className="grid items-start gap-24 md:grid-cols-2 xl:grid-cols-1">
          <CardDetailsSection funds={funds} openMenu={openMenu} {...rewards} />
          <div className="flex min-w-0 flex-col gap-24">
            <CardAssetsSection {...assets} />
            <CardTransactionsSection />
          </div>
        </div>
      ) : (
        <div className="grid items-center gap-16 md:grid-cols-2 xl:grid-cols-1">
          <CardArtwork isFaded={!card.isLoading} />
          {card.isLoading && <CardLoading />}
          {hasNoCard(card) && <p className="body-2 text-muted">{t('payTab.card.unclaimed')}</p>}
          <CardUnreachable funds={funds} />
        </div>
      )}
      <CardMoreSheet isOpen={isMenuOpen} onClose={() => setMenuOpen(false)} />
    </>
  )
}
