import { Suspense } from 'react'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { cn } from '#design/norva/foundations/class-names.ts'
import {
  KitPopover,
  KitPopoverContent,
  KitPopoverTrigger,
} from '#design/norva/menus/kit-popover.tsx'
import { useUnseenNotificationCount } from '#renderer/engagement/information-centre/announcements/use-unseen-notification-count.ts'
import { lazyPart } from '#renderer/shell/loading/lazy-part.ts'
import { MyWalletAvatar } from './avatar/my-wallet-avatar.tsx'
import { MY_WALLET_PAGE, MyWalletContext, type MyWalletState } from './my-wallet-context.ts'

const views = {
  main: lazyPart(async () => ({ default: (await import('./main-view.tsx')).MainView })),
  backupHub: lazyPart(async () => ({
    default: (await import('./backup-hub/backup-hub.tsx')).BackupHub,
  })),
}
const slides = { forward: 'animate-slide-in-from-right', back: 'animate-slide-in-from-left' }

type Props = { open: boolean; onOpenChange(open: boolean): void; contextValue: MyWalletState }

export function MyWalletPopover({ open, onOpenChange, contextValue }: Props) {
  const { t } = useTranslation()
  const { view, direction } = contextValue
  const View = views[view]
  const unseenCount = useUnseenNotificationCount()
  return (
    <KitPopover open={open} onOpenChange={onOpenChange}>
      <KitPopoverTrigger>
        <MyWalletAvatar
          interactive
          size="sm"
          showNotification={unseenCount > 0}
          unseenCount={unseenCount}
        />
      </KitPopoverTrigger>
      {/* Around all of it: it opens whole, with the focus on its first button. */}
      <Suspense>
        <KitPopoverContent
          overlay
          side="bottom"
          align="end"
          aria-label={t('myWallet.title')}
          className="w-[336px] overflow-hidden"
        >
          <MyWalletContext value={contextValue}>
            <TrackPage category={MY_WALLET_PAGE} />
            <div key={view} className={cn(slides[direction], 'motion-reduce:animate-none')}>
              <View />
            </div>
          </MyWalletContext>
        </KitPopoverContent>
      </Suspense>
    </KitPopover>
  )
}
