import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Pay, Plus, QrCode } from '#design/norva/icons/icon-set.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { useAppDispatch, useAppSelector, useAppStore } from '#renderer/shell/store/use-store.ts'
import { FeatureRows } from './feature-rows.tsx'
import {
  markPayCardFeatureTourSeen,
  selectHasSeenPayCardFeatureTour,
} from './feature-tour.slice.ts'
import { TourPicture } from './tour-picture.tsx'

const texts = 'payTab.featureTour'
const rows = [
  { icon: Plus, key: 'deposit' },
  { icon: QrCode, key: 'request' },
  { icon: Pay, key: 'pay' },
]

/** Greets who comes to the page for the first time. */
export function PayFeatureTour() {
  const { t } = useTranslation()
  const { getState } = useAppStore()
  const dispatch = useAppDispatch()
  const isOpen = !useAppSelector(selectHasSeenPayCardFeatureTour)
  function end(button: string): void {
    if (selectHasSeenPayCardFeatureTour(getState())) return // it fades away
    dispatch(markPayCardFeatureTourSeen())
    void track('button_clicked', { button, flow: 'pay', page: 'Feature Intro pay' })
  }
  const close = () => end('close')
  return (
    <Dialog open={isOpen} onOpenChange={isNowOpen => isNowOpen || close()}>
      <DialogContent aria-describedby={undefined} className="max-h-[90dvh]">
        {isOpen && <TrackPage category="Feature Intro" name="pay" flow="pay" />}
        <DialogHeader onClose={close} />
        <DialogBody className="gap-24">
          <TourPicture />
          <div className="flex flex-col gap-8 text-center">
            <DialogTitle className="heading-4-semi-bold text-balance">
              {t(`${texts}.title`)}
            </DialogTitle>
            <p className="body-2 text-balance text-muted">{t(`${texts}.description`)}</p>
          </div>
          <FeatureRows texts={texts} rows={rows} testID="pay-feature-tour-row" />
        </DialogBody>
        <DialogFooter>
          <ActionButton size="lg" isFull onClick={() => end('continue')}>
            {t(`${texts}.cta`)}
          </ActionButton>
        </DialogFooter>
      </DialogContent>
    </Dialog>
  )
}
