import { formatTechnicalDateTime } from '#core/display/use-date-time.ts'
import { APP_VERSION, GIT_COMMIT } from '#core/env/app-version.ts'
import { getAllEnvs } from '#core/env/env.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { getAccounts, getResourceUsage, getUserId, saveMemoryLogs } from '../../host/host.ts'

/** Saves the log where the user wants it, with a record of what this installation is. */
export async function exportLogs({ withoutAppData = false } = {}): Promise<void> {
  appLogger.log('exportLogsMeta', {
    resourceUsage: await getResourceUsage(),
    release: APP_VERSION,
    git_commit: GIT_COMMIT,
    environment: 'production',
    userAgent: navigator.userAgent,
    userAnonymousId: getUserId()?.exportUserIdForUserLogs(),
    env: getAllEnvs(),
    accountsIds: withoutAppData ? [] : getAccounts().map(({ id }) => id),
  })
  await saveMemoryLogs({
    title: 'Export logs',
    defaultPath: `talisowallet-logs-${formatTechnicalDateTime(new Date())}-unknown.txt`,
    filters: [{ name: 'All Files', extensions: ['txt'] }],
  })
}
