import { useTranslation } from '#core/display/use-translation.ts'
import { User } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'

export function EmptyContactsState() {
  const { t } = useTranslation()
  return (
    <div className="flex grow flex-col items-center justify-center gap-16 py-24 text-center">
      <Spot icon={User} size={72} appearance="muted" />
      <p className="body-2 text-muted">{t('newSendFlow.contactsWillAppear')}</p>
    </div>
  )
}
