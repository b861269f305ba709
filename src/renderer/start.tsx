import './shell/start/page-errors.ts'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'
import { adoptEnvironment } from './shell/bridge/environment.ts'
import { showPlainCrash } from './shell/start/page-errors.ts'
import { renderRoot } from './shell/start/render-root.ts'
import { startRenderer } from './shell/start/start-renderer.tsx'
import '#design/styles.css'

adoptEnvironment()
startRenderer().catch(showCrash)

async function showCrash(error: unknown): Promise<void> {
  appLogger.critical(error)
  try {
    const { CrashRoot } = await import('./shell/start/crash-root.tsx')
    renderRoot(<CrashRoot error={toError(error)} />)
  } catch (fault) {
    showPlainCrash(fault)
  }
}
