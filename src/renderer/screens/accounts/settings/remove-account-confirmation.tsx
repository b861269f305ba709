import { useTranslation } from '#core/display/use-translation.ts'
import { StatusContent } from '#design/norva/status/status-content.tsx'
import { DialogBody } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader, DialogTitle } from '#design/norva/surfaces/dialog/dialog-header.tsx'

type ConfirmationProps = { onClose(): void; onConfirmRemove(): void }

export function RemoveAccountConfirmation({ onClose, onConfirmRemove }: ConfirmationProps) {
  const { t } = useTranslation()
  return (
    <>
      <DialogHeader density="compact" onClose={onClose} />
      <DialogTitle className="sr-only">{t('accountDetailSettings.title')}</DialogTitle>
      <DialogBody>
        <StatusContent
          preset="error"
          size="hug"
          title={t('accountDetailSettings.remove.title')}
          description={t('accountDetailSettings.remove.description')}
          primaryCta={{
            label: t('accountDetailSettings.remove.confirm'),
            appearance: 'red',
            onPress: onConfirmRemove,
          }}
          secondaryCta={{ label: t('accountDetailSettings.remove.cancel'), onPress: onClose }}
        />
      </DialogBody>
    </>
  )
}
