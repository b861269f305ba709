import { useTranslation } from '#core/display/use-translation.ts'
import type { Icon } from '#design/norva/icons/create-icon.tsx'
import {
  ChevronRight,
  ExitLogout,
  ExternalLink,
  Legal,
  LifeRing,
  Lock,
} from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  ListItemContent,
  ListItemLeading,
  ListItemTitle,
  ListItemTrailing,
} from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'
import { useOpenHostedPage } from '../use-open-hosted-page.ts'
import { useLogOutOfCard } from './use-log-out-of-card.ts'

type Row = { id: string; icon: Icon; onPress: (() => void) | undefined }

/** Whoever is signed in can sign out here, also without a card. */
export function CardMoreSheet({ isOpen, onClose }: { isOpen: boolean; onClose(): void }) {
  const { t } = useTranslation()
  const rows = useRows(onClose)
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || onClose()}>
      <DialogContent data-testid="more-sheet" aria-describedby={undefined}>
        <DialogHeader title={t('payTab.cardMore.title')} onClose={onClose} />
        <div data-testid="more-sheet-content" className="px-16">
          {rows.map(({ id, icon, onPress }) => (
            <ListItem key={id} data-testid={`more-sheet-${id}`} onClick={onPress}>
              <ListItemLeading>
                <Spot icon={icon} size={40} />
              </ListItemLeading>
              <ListItemContent>
                <ListItemTitle>{t(`payTab.cardMore.rows.${id}`)}</ListItemTitle>
              </ListItemContent>
              <ListItemTrailing>
                <ChevronRight size={16} className="text-muted" />
              </ListItemTrailing>
            </ListItem>
          ))}
        </div>
      </DialogContent>
    </Dialog>
  )
}

/** Only those that lead somewhere. */
function useRows(close: () => void): Row[] {
  const logOut = useLogOutOfCard()
  const help = useLocalizedWebsiteUrl(getPageUrl('card'))
  const legal = getPageUrl('cardIssuer')
  const rows: Row[] = [
    { id: 'managePin', icon: Lock, onPress: useOpenHostedPage('pin') },
    { id: 'accessBaanx', icon: ExternalLink, onPress: useOpenHostedPage('account') },
    { id: 'help', icon: LifeRing, onPress: help ? () => openURL(help) : undefined },
    { id: 'legal', icon: Legal, onPress: legal ? () => openURL(legal) : undefined },
    {
      id: 'logout',
      icon: ExitLogout,
      onPress() {
        close()
        void logOut()
      },
    },
  ]
  return rows.filter(({ onPress }) => onPress)
}
