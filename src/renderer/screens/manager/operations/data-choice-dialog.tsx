import { useTranslation } from '#core/display/use-translation.ts'
import { useDisplayLocale } from '#design/host/host.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import {
  Dialog,
  DialogBody,
  DialogContent,
  DialogFooter,
} from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { DataChoice } from '#device/tasks/use-app-manager.ts'

/** Which of several devices the app's earlier settings come from. */
export function DataChoiceDialog({ choice }: { choice: DataChoice | null }) {
  return (
    <Dialog open={choice !== null} onOpenChange={isOpen => !isOpen && choice?.choose(undefined)}>
      {choice && <Choice {...choice} />}
    </Dialog>
  )
}

function Choice({ name, copies, choose }: DataChoice) {
  const { t } = useTranslation()
  const days = new Intl.DateTimeFormat(useDisplayLocale(), {
    dateStyle: 'long',
    timeStyle: 'short',
  })
  return (
    <DialogContent aria-describedby={undefined}>
      <DialogHeader
        density="expanded"
        title={t('manager.dataChoice.title', { app: name })}
        description={t('manager.dataChoice.description', { app: name })}
        onClose={() => choose(undefined)}
      />
      <DialogBody scrollbarWidth="auto">
        {copies.map(copy => (
          <ListItem key={copy.appDataInfo.hash} onClick={() => choose(copy)}>
            <span className="flex min-w-0 flex-col gap-4">
              <span className="truncate body-2-semi-bold text-base">
                {copy.deviceName ?? t('manager.dataChoice.nameless')}
              </span>
              <span className="body-3 text-muted">
                {copy.keptAt
                  ? t('manager.dataChoice.day', { day: days.format(copy.keptAt) })
                  : t('manager.dataChoice.noDay')}
              </span>
            </span>
          </ListItem>
        ))}
      </DialogBody>
      <DialogFooter>
        <ActionButton isFull appearance="gray" onClick={() => choose(undefined)}>
          {t('manager.dataChoice.none')}
        </ActionButton>
      </DialogFooter>
    </DialogContent>
  )
}
