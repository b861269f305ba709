import { useTranslation } from '#core/display/use-translation.ts'
import { ActionsList } from './entries/actions-list.tsx'
import { ExploreEntry } from './entries/explore-entry.tsx'
import { MyTalisoEntry } from './entries/my-taliso-entry.tsx'
import { MyWalletContactsEntry } from './entries/my-wallet-contacts-entry.tsx'
import { NotificationsButton } from './entries/notifications-button.tsx'
import { QuickActions } from './entries/quick-actions.tsx'
import { SecurityEntries } from './entries/security-entries.tsx'

/** Each entry stands here from the day on that what it leads to is built. */
export function MainView() {
  const { t } = useTranslation()
  return (
    <div className="flex flex-col gap-8">
      <div className="flex min-h-40 items-center justify-between ps-8">
        <h2 className="heading-5-semi-bold">{t('myWallet.title')}</h2>
        <div className="flex gap-8">
          <NotificationsButton />
          <QuickActions />
        </div>
      </div>
      <MyTalisoEntry />
      <MyWalletContactsEntry />
      <div>
        <SecurityEntries />
        <ActionsList />
        <ExploreEntry />
      </div>
    </div>
  )
}
