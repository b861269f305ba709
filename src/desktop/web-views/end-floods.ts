import { execFile } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import { setTimeout as delay } from 'node:timers/promises'
import { promisify } from 'node:util'
import type { Protocol } from 'devtools-protocol'
import type { CdpSession } from '../browser/cdp-connection.ts'

type Process = Protocol.SystemInfo.ProcessInfo

/** Milliseconds. */
const STEP = 100
const PAUSE = 500
/**
 * In steps, since this process may have been busy itself. With much more, a flood holds up the wallet for
 * over a minute.
 */
const PATIENCE = 20
/**
 * Seconds of work. When patience ends, the browser and the apps have done 3 to 6 in a flood, also on a
 * busy machine, and 1 when an app has just loaded.
 */
const FLOOD = 2

/**
 * A page can keep the browser so busy (requests, workers, messages) that the wallet stands still. So
 * the browser is asked how it is, as long as apps are open. When it does not answer, all pages but the
 * wallet's end, unless hardly anything was computed: then the whole machine stands still, and no app is to
 * blame. Call the returned function before each page of an app starts: it learns its process.
 */
export function createFloodGuard(
  browser: CdpSession,
  hasApps: () => boolean,
  beforeEnd: () => void,
): () => Promise<void> {
  let wallet: number | undefined
  let apps: Process[] = []
  let main: Process[] = []
  let isWatching = false

  const listProcesses = async () => {
    const { processInfo } = await browser.send('SystemInfo.getProcessInfo')
    const pages = processInfo.filter(({ type }) => type === 'renderer')
    // When the first app opens, only the wallet's page has computed anything.
    if (!pages.some(({ id }) => id === wallet)) wallet = findBusiest(pages)?.id
    apps = pages.filter(({ id }) => id !== wallet)
    main = processInfo.filter(({ type }) => type === 'browser')
  }

  const watch = async () => {
    if (isWatching) return
    isWatching = true
    while (hasApps()) {
      await delay(PAUSE, undefined, { ref: false })
      const answer = listProcesses()
      while (!(await isSettledSoon(answer))) {
        if ((await measureWork([...main, ...apps])) < FLOOD) continue
        beforeEnd()
        for (const { id } of apps) endProcess(id)
        break
      }
      await answer
    }
    isWatching = false
  }

  return async () => {
    await listProcesses()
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

/** In seconds, since the browser told of these processes. */
async function measureWork(processes: Process[]): Promise<number> {
  const work = processes.map(async ({ id, cpuTime }) => {
    const now = await readCpuTime(id).catch(() => cpuTime) // it is gone already
    return now - cpuTime
  })
  return (await Promise.all(work)).reduce((sum, time) => sum + time, 0)
}

/** What the browser would tell as `cpuTime`. */
async function readCpuTime(id: number): Promise<number> {
  // Nothing tells it in time there: the apps count as busy.
  if (process.platform === 'win32') return Number.POSITIVE_INFINITY
  if (process.platform === 'linux') {
    const facts = await readFile(`/proc/${id}/stat`, 'utf8')
    // In hundredths, behind the name, which can hold anything.
    const [user, system] = facts.slice(facts.lastIndexOf(')')).split(' ').slice(12, 14)
    return (Number(user) + Number(system)) / 100
  }
  const { stdout } = await promisify(execFile)('ps', ['-o', 'time=', '-p', `${id}`])
  return stdout.split(':').reduce((sum, part) => sum * 60 + Number.parseFloat(part), 0)
}

function endProcess(id: number): void {
  try {
    process.kill(id, 'SIGKILL')
  } catch {
    // It is gone already.
  }
}
