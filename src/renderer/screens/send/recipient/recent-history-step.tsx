import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Information } from '#design/norva/icons/icon-set.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { useSendFlowNavigation } from '../flow/flow-context.tsx'

/** The screen of `RECENT_HISTORY`: why a look at an address that is new to the account pays off. */
export function RecentHistoryStep() {
  const { t } = useTranslation()
  const { navigation } = useSendFlowNavigation()
  return (
    <>
      <DialogBody data-testid="send-recent-history">
        <div className="flex flex-col items-center gap-16 text-center">
          <Spot icon={Information} size={72} appearance="muted" />
          <h3 className="heading-4-semi-bold">{t('newSendFlow.recentHistory.title')}</h3>
          <p className="body-2 text-balance text-muted">
            {t('newSendFlow.recentHistory.description')}
          </p>
        </div>
      </DialogBody>
      <DialogFooter>
        <ActionButton size="lg" isFull onClick={navigation.goToPreviousStep}>
          {t('common.ok')}
        </ActionButton>
      </DialogFooter>
    </>
  )
}
