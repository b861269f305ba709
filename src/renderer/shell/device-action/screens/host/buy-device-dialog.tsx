import { useTranslation } from '#core/display/use-translation.ts'
import { TalisoDevices } from '#design/norva/icons/icon-set.tsx'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { DEVICE_SETUP } from '#renderer/shell/routes/device-pages.ts'
import { useWayTo } from '#renderer/shell/routes/use-way-to.ts'
import { closeDialog, isDialogOpen } from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { getMakerSites } from '#renderer/shell/websites/maker-sites.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

/** For those who want to do something that needs a device, and have set up none. */
export function BuyDeviceDialog() {
  const { t } = useTranslation()
  const openSetup = useWayTo(DEVICE_SETUP)
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(state => isDialogOpen(state, 'BUY_DEVICE'))
  const shopUrl = useLocalizedWebsiteUrl(getMakerSites().shop)
  const close = () => void dispatch(closeDialog('BUY_DEVICE'))

  return (
    <Dialog open={isOpen} onOpenChange={close}>
      <DialogContent aria-label={t('buyDevice.title')} aria-describedby={undefined}>
        <DialogHeader onClose={close} />
        <DialogBody>
          <StatusContent
            preset="spot"
            spotProps={{ icon: TalisoDevices, appearance: 'muted' }}
            title={t('buyDevice.title')}
            description={t('buyDevice.description')}
            primaryCta={
              openSetup && {
                label: t('buyDevice.setUp'),
                onPress() {
                  close()
                  openSetup()
                },
              }
            }
            secondaryCta={
              shopUrl ? { label: t('buyDevice.buy'), onPress: () => openURL(shopUrl) } : undefined
            }
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
