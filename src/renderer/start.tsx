import '#renderer/frame/start/page-errors.ts'
import '#renderer/frame/start/schemas-without-eval.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { showPlainCrash } from '#renderer/frame/start/page-errors.ts'
import { renderRoot } from '#renderer/frame/start/render-root.ts'
import { startRenderer } from '#renderer/frame/start/start-renderer.tsx'
import { adoptEnvironment } from '#renderer/shell/bridge/environment.ts'
import '#design/styles.css'

adoptEnvironment()
startRenderer().catch(showCrash)

async function showCrash(error: unknown): Promise<void> {
  appLogger.critical(error)
  try {
    const { CrashRoot } = await import('#renderer/frame/start/crash-root.tsx')
    renderRoot(<CrashRoot error={toError(error)} />)
  } catch (fault) {
    showPlainCrash(fault)
  }
}
