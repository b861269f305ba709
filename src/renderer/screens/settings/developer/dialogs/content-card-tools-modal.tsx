import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { desktopCardsSelector } from '#renderer/shell/content-cards/dynamic-content.slice.ts'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { dismissedContentCardsSelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { ContentCardEligibilityStatus, judgeCard } from '../content-cards/card-eligibility.tsx'
import { firstHardwareForm } from '../content-cards/hardware-carousel-card.ts'
import {
  actionFields,
  notificationFields,
  portfolioFields,
  useLocalContentCards,
} from '../content-cards/use-local-content-cards.ts'
import { ChoiceField } from '../entries/choice-field.tsx'
import { emptyTexts, TextFields } from '../entries/text-fields.tsx'

const kinds = [
  'Portfolio',
  'Bottom of the portfolio',
  'Action',
  'Announcement',
  'Carousel',
] as const
type Kind = (typeof kinds)[number]

export default function ContentCardToolsModal() {
  const { t } = useTranslation()
  const [kind, setKind] = useState<Kind>('Portfolio')
  const { seedHardwareCarouselSample, dismissLocalCards, ...add } = useLocalContentCards()
  const forms = {
    Portfolio: <CardForm first={emptyTexts(portfolioFields)} onAdd={add.addLocalPortfolioCard} />,
    'Bottom of the portfolio': (
      <CardForm first={emptyTexts(portfolioFields)} onAdd={add.addLocalBottomPortfolioCard} />
    ),
    Action: <CardForm first={emptyTexts(actionFields)} onAdd={add.addLocalActionCard} />,
    Announcement: (
      <CardForm first={emptyTexts(notificationFields)} onAdd={add.addLocalNotificationCard} />
    ),
    Carousel: <CardForm first={firstHardwareForm} onAdd={add.addLocalHardwareCarouselCard} />,
  } satisfies Record<Kind, unknown>
  return (
    <Modal
      centered
      name="MODAL_BRAZE_TOOLS"
      width={680}
      render={({ onClose }) => (
        <ModalBody
          onClose={onClose}
          title={t('settings.developer.brazeTools.title')}
          render={() => (
            <div className="flex flex-col gap-16 text-base">
              <ChoiceField label="Place" choices={kinds} value={kind} onChange={setKind} />
              <div key={kind}>{forms[kind]}</div>
              <div className="flex gap-8">
                <ActionButton size="sm" appearance="gray" onClick={seedHardwareCarouselSample}>
                  {t('settings.developer.brazeTools.modal.seed')}
                </ActionButton>
                <ActionButton size="sm" appearance="red" onClick={dismissLocalCards}>
                  {t('settings.developer.brazeTools.modal.dismiss')}
                </ActionButton>
              </div>
              <ServiceCards />
            </div>
          )}
        />
      )}
    />
  )
}

type CardFormProps<Name extends string> = {
  first: Record<Name, string>
  onAdd(card: Record<Name, string>): void
}

function CardForm<Name extends string>({ first, onAdd }: CardFormProps<Name>) {
  const { t } = useTranslation()
  const [texts, setTexts] = useState(first)
  return (
    <div className="flex flex-col items-start gap-12">
      <TextFields names={Object.keys(first) as Name[]} value={texts} onChange={setTexts} />
      <ActionButton size="sm" appearance="accent" onClick={() => onAdd(texts)}>
        {t('settings.developer.brazeTools.modal.add')}
      </ActionButton>
    </div>
  )
}

function ServiceCards() {
  const { t } = useTranslation()
  const cards = useAppSelector(desktopCardsSelector)
  const dismissed = useAppSelector(dismissedContentCardsSelector)
  return (
    <section className="flex flex-col gap-4">
      <h3 className="body-2-semi-bold">
        {t('settings.developer.brazeTools.modal.inspect.title')} ({cards.length})
      </h3>
      {cards.map(card => (
        <div key={card.id} className="flex justify-between gap-8 body-3">
          <span className="min-w-0 wrap-anywhere">{card.extras?.title || card.id}</span>
          <ContentCardEligibilityStatus status={judgeCard(card, dismissed)} />
        </div>
      ))}
    </section>
  )
}
