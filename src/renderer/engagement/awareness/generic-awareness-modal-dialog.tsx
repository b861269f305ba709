import { type ReactNode, useEffect, useEffectEvent, useState } from 'react'
import { useNavigate } from 'react-router'
import { page, track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  awarenessCampaignIdSelector,
  awarenessModalCardByCampaignSelector,
} from '#renderer/shell/content-cards/awareness-modal.slice.ts'
import {
  closeGenericAwarenessModal,
  isGenericAwarenessModalOpen,
} from '#renderer/shell/content-cards/awareness-modal.ts'
import { openContentCardLink } from '#renderer/shell/content-cards/card-links.ts'
import { closeDialog, openDialog } from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AwarenessCarouselLayout } from './awareness-carousel-layout.tsx'
import {
  AwarenessCardLayout,
  type AwarenessContentCard,
  isAwarenessCardReady,
  readAwarenessCard,
} from './awareness-content.ts'
import { AwarenessFeatureIntroLayout, AwarenessPromptLayout } from './awareness-message-layouts.tsx'
import { useDeveloperCards } from './use-developer-cards.ts'
import { useLinkedCampaign } from './use-linked-campaign.ts'

const AWARENESS_PAGES = {
  [AwarenessCardLayout.Carousel]: 'Awareness Modal Carousel',
  [AwarenessCardLayout.FeatureIntro]: 'Awareness Modal Feature Intro',
  [AwarenessCardLayout.Prompt]: 'Awareness Modal Prompt',
}

/** The card of a campaign. One that is asked for before it has come opens as soon as it is there. */
export function GenericAwarenessModalDialog() {
  useDeveloperCards()
  useLinkedCampaign()
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(isGenericAwarenessModalOpen)
  const campaignId = useAppSelector(awarenessCampaignIdSelector)
  const card = useAppSelector(awarenessModalCardByCampaignSelector)(campaignId)
  const isAwaited = !isOpen && campaignId !== undefined && isAwarenessCardReady(card)
  useEffect(() => {
    if (isAwaited) dispatch(openDialog('GENERIC_AWARENESS_MODAL'))
  }, [isAwaited, dispatch])

  // A service may withdraw the card while the user reads it.
  const [shownCard, setShownCard] = useState(card)
  if (isOpen && card && card !== shownCard) setShownCard(card)
  const content = readAwarenessCard(shownCard)
  // A link may name a card that is not whole, or that only a newer wallet can draw.
  const isEmpty = isOpen && !isAwarenessCardReady(shownCard)
  useEffect(() => {
    if (isEmpty) dispatch(closeDialog('GENERIC_AWARENESS_MODAL'))
  }, [isEmpty, dispatch])
  return (
    <Dialog open={isOpen && !isEmpty} onOpenChange={() => dispatch(closeGenericAwarenessModal())}>
      <DialogContent
        aria-describedby={undefined}
        data-testid="generic-awareness-modal"
        className="max-h-[90vh]"
      >
        <DialogHeader onClose={() => dispatch(closeGenericAwarenessModal())} />
        {content && <AwarenessContent key={content.id} card={content} />}
      </DialogContent>
    </Dialog>
  )
}

function AwarenessContent({ card }: { card: AwarenessContentCard }): ReactNode {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const [index, setIndex] = useState(0)
  const name = AWARENESS_PAGES[card.layout]
  const slides = card.layout === AwarenessCardLayout.Carousel ? card.data : undefined
  const place = {
    contentId: card.id,
    ...(slides && {
      step: index + 1,
      stepName: slides[index]?.title ?? '',
      totalSteps: slides.length,
    }),
  }

  const shown = useEffectEvent((_index: number) => {
    void page({ category: name, name, props: place }, { updateRoutes: true })
  })
  useEffect(() => shown(index), [index])

  const clicked = (label: string) =>
    void track('button_clicked', { button: label.trim().toLowerCase(), page: name, ...place })
  /** Whoever has answered the card need not see it again. Merely closed, it may come back. */
  const finish = () => void dispatch(closeGenericAwarenessModal({ dismissAppStart: true }))
  const follow = (label: string, link: string) => () => {
    clicked(label)
    finish()
    openContentCardLink(link, navigate)
  }

  if (card.layout === AwarenessCardLayout.Carousel) {
    return (
      <>
        <DialogTitle className="sr-only">{card.data[0]?.title}</DialogTitle>
        <AwarenessCarouselLayout
          slides={card.data}
          onSlideChange={setIndex}
          onSlidePrimaryClick={slide => follow(slide.primaryButtonLabel, slide.primaryButtonLink)()}
          onContinueClick={(index, isLast) =>
            clicked(
              card.data[index]?.navigationButtonLabel ||
                t(isLast ? 'common.close' : 'common.continue'),
            )
          }
          onCompleteClose={finish}
        />
      </>
    )
  }

  const actions = {
    onPrimaryClick: follow(card.primaryButtonLabel, card.primaryButtonLink),
    onSecondaryClick: follow(card.secondaryButtonLabel, card.secondaryButtonLink),
  }
  return (
    <>
      <DialogTitle className="sr-only">{card.title}</DialogTitle>
      {card.layout === AwarenessCardLayout.FeatureIntro ? (
        <AwarenessFeatureIntroLayout {...card} {...actions} />
      ) : (
        <AwarenessPromptLayout {...card} {...actions} />
      )}
    </>
  )
}
