import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Refresh, Warning } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import type { AppEnd } from './app-state.ts'

type Props = { end: AppEnd; onReload(): void }

/** Stands where the app was. */
export function AppEndPanel({ end, onReload }: Props) {
  const { t } = useTranslation()
  return (
    <div role="alert" className="absolute inset-0 overflow-y-auto bg-base">
      <MessagePage
        icon={Warning}
        title={t(`webview.end.${end}.title`)}
        description={t(`webview.end.${end}.description`)}
      >
        <ActionButton icon={Refresh} appearance="gray" onClick={() => onReload()}>
          {t('webview.reload')}
        </ActionButton>
      </MessagePage>
    </div>
  )
}
