import { type ReactNode, useContext } from 'react'
import { ReactReduxContext } from 'react-redux'
import { useTranslation } from '#core/display/use-translation.ts'
import { APP_VERSION } from '#core/env/app-version.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Warning } from '#design/norva/icons/icon-set.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { useErrorText } from '#design/older/form/localized-error-text.tsx'
import { useExportLogs } from '#design/wallet/export-logs/use-export-logs.ts'
import { openUserDataDirectoryAndQuit } from '#renderer/shell/persistence/leave-page.ts'
import { openURL } from '#renderer/shell/websites/open-url.ts'
import { getPageUrl } from '#renderer/shell/websites/page-urls.ts'
import { HardResetButton } from './hard-reset-button.tsx'

/** Takes the place of the wallet when nothing else can be shown. */
export function CrashScreen({ error, children }: { error: Error; children?: ReactNode }) {
  const { t } = useTranslation()
  const title = useErrorText(error)
  const description = useErrorText(error, 'description', t('crash.description'))
  const hasStore = useContext(ReactReduxContext) !== null
  const { handleExportLogs } = useExportLogs({ withoutAppData: !hasStore })
  const helpUrl = getPageUrl(error.name) ? undefined : getPageUrl('crash')
  return (
    <main className="h-screen overflow-y-auto bg-canvas">
      <MessagePage icon={Warning} appearance="error" title={title} description={description}>
        {helpUrl && (
          <ActionButton onClick={() => openURL(helpUrl)}>{t('crash.troubleshooting')}</ActionButton>
        )}
        <div className="flex flex-wrap justify-center gap-12">
          <ActionButton size="sm" appearance="gray" onClick={handleExportLogs}>
            {t('crash.logs')}
          </ActionButton>
          <ActionButton size="sm" appearance="gray" onClick={openUserDataDirectoryAndQuit}>
            {t('crash.dataFolder')}
          </ActionButton>
          {hasStore && <HardResetButton label={t('common.reset')} />}
        </div>
        <pre className="max-w-full rounded-md bg-muted p-16 body-3 text-wrap text-muted select-text">
          {String(error)}
        </pre>
        <p className="body-3 text-muted">Taliso Wallet {APP_VERSION}</p>
        {children}
      </MessagePage>
    </main>
  )
}
