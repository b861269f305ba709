import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh } from '#design/norva/icons/icon-set.tsx'
import { useLongWait } from '#renderer/shell/loading/long-wait.tsx'

/** Lies over the loader once an app takes long: the browser would wait minutes for a connection that is dead. */
export function LongLoad({ onReload }: { onReload(): void }) {
  const { t } = useTranslation()
  const wait = useLongWait(true)
  return (
    wait && (
      <div className="absolute inset-x-0 top-2/3 flex flex-col items-center gap-12">
        <p role="status" className="body-3 text-muted">
          {wait}
        </p>
        <ActionButton size="sm" appearance="gray" icon={Refresh} onClick={() => onReload()}>
          {t('webview.reload')}
        </ActionButton>
      </div>
    )
  )
}
