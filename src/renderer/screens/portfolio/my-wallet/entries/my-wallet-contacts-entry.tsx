import { useTranslation } from '#core/display/use-translation.ts'
import { ChevronRight, User } from '#design/norva/icons/icon-set.tsx'
import { KitCard, KitCardHeader } from '#design/norva/lists/kit-card.tsx'
import {
  ListItemContent,
  ListItemDescription,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Tag } from '#design/norva/media/tag.tsx'
import { CONTACTS_ANALYTICS } from '#packages/contacts/flow-contacts-list/contacts-analytics.ts'
import { useContactsFeature } from '#packages/contacts/platform-contacts/contacts-feature.ts'
import { useContactsAnalytics } from '#renderer/screens/contact-pieces/analytics/use-contacts-analytics.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { useMyWallet } from '../my-wallet-context.ts'

const { button, event, page, source } = CONTACTS_ANALYTICS

export function MyWalletContactsEntry() {
  const { t } = useTranslation()
  const { close } = useMyWallet()
  const { isEnabled, showNewBadge } = useContactsFeature('desktop')
  const { trackEvent } = useContactsAnalytics()
  const openContacts = useWayTo('/contacts')
  if (!isEnabled || !openContacts) return null

  function open() {
    const clicked = { source: source.ENTRY, button: button.contacts, page: page.MY_WALLET }
    trackEvent(event.BUTTON_CLICKED, clicked)
    openContacts?.()
    close()
  }
  return (
    <KitCard data-testid="my-wallet-contacts-button" className="px-8" onClick={open}>
      <KitCardHeader>
        <ListItemLeading>
          <Spot icon={User} size={40} />
        </ListItemLeading>
        <ListItemContent>
          <ListItemTitle>{t('myWallet.contacts.title')}</ListItemTitle>
          <ListItemDescription>{t('myWallet.contacts.description')}</ListItemDescription>
        </ListItemContent>
        <ListItemTrailing>
          {showNewBadge && (
            <Tag
              label={t('common.new')}
              appearance="accent"
              size="md"
              data-testid="contacts-button-new-badge"
            />
          )}
          <ChevronRight size={20} className="text-muted" />
        </ListItemTrailing>
      </KitCardHeader>
    </KitCard>
  )
}
