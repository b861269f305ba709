import { useLocation, useNavigate } from 'react-router'
import { track } from '#core/analytics/track.ts'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { ReceiveOptionsList } from './receive-options-list.tsx'

export type ReceiveOptionsDrawerProps = {
  onClose(): void
  onGoToAccount(): void
  sourcePage?: string | undefined
}

/** Asks where the money comes from. */
export function ReceiveOptionsDrawer(props: ReceiveOptionsDrawerProps) {
  const { onClose, onGoToAccount, sourcePage } = props
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { pathname } = useLocation()
  const report = (button: string) =>
    void track('button_clicked', { button, page: sourcePage ?? pathname })

  return (
    <Dialog open onOpenChange={onClose}>
      <DialogContent aria-describedby={undefined}>
        <TrackPage category="receive_drawer" type="drawer" />
        <DialogHeader density="expanded" title={t('receive.title')} onClose={onClose} />
        <DialogBody>
          <ReceiveOptionsList
            onGoToCrypto={() => {
              report('crypto')
              onGoToAccount()
            }}
            onGoToBank={() => {
              report('fiat')
              onClose()
              navigate('/bank')
            }}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
