import { useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Link } from '#design/norva/controls/link.tsx'
import { ChevronRight, CreditCard } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { usePayTabVariant } from '../use-pay-tab-variant.ts'

/** The way to the app of the payment card. */
export function CardEntry() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const variant = usePayTabVariant()
  function openCardApp(): void {
    void track('button_clicked', { button: 'go to cl card', page: 'Pay' })
    void navigate('/card/cl-card', { state: { fromPayTab: true } })
  }

  if (variant === 'disclaimer')
    return (
      <p data-testid="pay-card-disclaimer" className="body-3 text-muted">
        {t('payTab.cardDisclaimer')}{' '}
        <Link onClick={openCardApp}>{t('payTab.cardDisclaimerLink')}</Link>
      </p>
    )
  if (variant !== 'kovaApp') return null
  return (
    <ListItem className="bg-surface px-16" onClick={openCardApp}>
      <ListItemLeading>
        <Spot icon={CreditCard} />
      </ListItemLeading>
      <ListItemContent>
        <ListItemTitle>{t('payTab.cardApp.title')}</ListItemTitle>
        <ListItemDescription>{t('payTab.cardApp.description')}</ListItemDescription>
      </ListItemContent>
      <ListItemTrailing>
        <ChevronRight size={20} className="text-muted" />
      </ListItemTrailing>
    </ListItem>
  )
}
