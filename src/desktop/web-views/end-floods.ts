import { setTimeout as delay } from 'node:timers/promises'
import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'

type Process = Protocol.SystemInfo.ProcessInfo

/** Milliseconds. */
const STEP = 100
const PAUSE = 500
/**
 * In steps, since this process may have been busy itself. Honest apps must outlive a busy machine; with
 * much more, a flood holds up the wallet for over a minute.
 */
const PATIENCE = 20

/**
 * A page can keep the browser so busy (requests, workers, messages) that the wallet stands still. So
 * the browser is asked how it is, as long as apps are open. When it does not answer, all pages but the
 * wallet's end. Call the returned function before each page of an app starts: it learns its process.
 */
export function createFloodGuard(
  browser: CdpSession,
  hasApps: () => boolean,
  beforeEnd: () => void,
): () => Promise<void> {
  let wallet: number | undefined
  let others: number[] = []
  let isWatching = false

  const listPages = async () => {
    const { processInfo } = await browser.send('SystemInfo.getProcessInfo')
    const pages = processInfo.filter(({ type }) => type === 'renderer')
    // When the first app opens, only the wallet's page has computed anything.
    if (!pages.some(({ id }) => id === wallet)) wallet = findBusiest(pages)?.id
    others = pages.map(({ id }) => id).filter(id => id !== wallet)
  }

  const watch = async () => {
    if (isWatching) return
    isWatching = true
    while (hasApps()) {
      await delay(PAUSE, undefined, { ref: false })
      const answer = listPages()
      if (!(await isSettledSoon(answer))) {
        beforeEnd()
        for (const id of others) endProcess(id)
      }
      await answer
    }
    isWatching = false
  }

  return async () => {
    await listPages()
    watch().catch(() => undefined) // the browser has ended
  }
}

function findBusiest(pages: Process[]): Process | undefined {
  return pages.toSorted((a, b) => b.cpuTime - a.cpuTime)[0]
}

async function isSettledSoon(work: Promise<void>): Promise<boolean> {
  let isSettled = false
  const settle = () => {
    isSettled = true
  }
  work.then(settle, settle)
  for (let step = 0; step < PATIENCE && !isSettled; step++) {
    await delay(STEP, undefined, { ref: false })
  }
  return isSettled
}

function endProcess(id: number): void {
  try {
    process.kill(id, 'SIGKILL')
  } catch {
    // It is gone already.
  }
}
