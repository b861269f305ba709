import { track } from '#core/analytics/track.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ExternalLink, Globe } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import {
  closeDialogWithData,
  dialogWithDataSelector,
  isDialogWithDataOpen,
} from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

const ID = 'CURRENCY_REGION_RESTRICTED'
const page = 'Currency region restricted'

/** Whoever finds that a currency may not be offered here opens it with the currency's name. */
export function CurrencyRegionRestrictedDialog() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(state => isDialogWithDataOpen(state, ID))
  const data = useAppSelector(state => dialogWithDataSelector(state, ID))
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('AddressesSanctionedError'))
  const names = { currencyName: data?.currencyName ?? '' }

  function close() {
    void track('button_clicked', { button: 'Close', page })
    dispatch(closeDialogWithData(ID))
  }
  function learnMore(url: string) {
    void track('button_clicked', { button: 'Learn more', page })
    openURL(url)
  }
  return (
    <Dialog open={isOpen} onOpenChange={wanted => !wanted && close()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader onClose={close} />
        <DialogBody className="flex flex-col items-center gap-24 text-center">
          <Spot icon={Globe} size={72} />
          <div className="flex flex-col gap-8">
            <DialogTitle className="heading-4-semi-bold">
              {t('errors.CurrencyRegionRestrictedError.title', names)}
            </DialogTitle>
            <p className="body-2 text-muted">
              {t('errors.CurrencyRegionRestrictedError.description', names)}
            </p>
          </div>
          <div className="flex w-full flex-col gap-12">
            {helpUrl && (
              <ActionButton isFull size="lg" icon={ExternalLink} onClick={() => learnMore(helpUrl)}>
                {t('common.learnMore')}
              </ActionButton>
            )}
            <ActionButton isFull size="lg" appearance="gray" onClick={close}>
              {t('common.close')}
            </ActionButton>
          </div>
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
