import { useTranslation } from '#core/display/use-translation.ts'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { Dialog, DialogBody, DialogContent } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import { closeDialog, isDialogOpen } from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { useLocalizedWebsiteUrl } from '#renderer/shell/websites/use-localized-website-url.ts'

const ID = 'ACCOUNT_PUBLIC_KEY_UNAVAILABLE'

/** An account whose public key is unknown cannot be used until it is added again. */
export function AccountPublicKeyUnavailableDialog() {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const isOpen = useAppSelector(state => isDialogOpen(state, ID))
  const helpUrl = useLocalizedWebsiteUrl(getPageUrl('accountPublicKeyUnavailable'))
  const title = t('errors.AccountPublicKeyUnavailable.title')
  const close = () => void dispatch(closeDialog(ID))
  return (
    <Dialog open={isOpen} onOpenChange={isOpen => !isOpen && close()}>
      <DialogContent aria-describedby={undefined}>
        <DialogHeader onClose={close} />
        <DialogTitle className="sr-only">{title}</DialogTitle>
        <DialogBody>
          <StatusContent
            preset="error"
            size="hug"
            title={title}
            description={t('errors.AccountPublicKeyUnavailable.description')}
            primaryCta={{ label: t('common.ok'), onPress: close }}
            {...(helpUrl && {
              secondaryCta: { label: t('common.learnMore'), onPress: () => openURL(helpUrl) },
            })}
          />
        </DialogBody>
      </DialogContent>
    </Dialog>
  )
}
