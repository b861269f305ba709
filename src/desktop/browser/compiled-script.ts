import { readFile, rm } from 'node:fs/promises'
import { crc32 } from 'node:zlib'
import type { Protocol } from 'devtools-protocol'
import { writeFileAtomically } from '../system/atomic-write.ts'
import type { CdpSession } from './cdp-connection.ts'
import { engineSettings } from './start-browser.ts'

/**
 * What the browser has compiled of the page's first script. Browsers keep that by themselves, but only for
 * pages of real servers. With it, the first picture is there a tenth sooner.
 */
export type CompiledScript = {
  /** Sends the page what it has asked for, and after its document the compiled script. */
  deliver(send: () => Promise<void>): Promise<void>
  /**
   * For the next start. Soon after this one the browser still has all that a start runs, so only the
   * first call counts.
   */
  keep(): Promise<void>
}

export type KeptScript = {
  /** Carries a hash of the script: older browsers compare no more than its length. */
  url: string
  /** Another one compiles anew. */
  browser: string
  code: Buffer
}

export async function readCompiledScript(file: string): Promise<KeptScript | undefined> {
  try {
    const content = await readFile(file)
    const end = content.indexOf('\n')
    const { checksum, ...origin } = JSON.parse(content.toString('utf8', 0, end))
    const code = content.subarray(end + 1)
    // The browser trusts it, and damaged code would end each start.
    return checksum === crc32(code) ? { ...origin, code } : undefined
  } catch {
    return undefined // there is none yet
  }
}

async function writeCompiledScript(file: string, { code, ...origin }: KeptScript): Promise<void> {
  const head = JSON.stringify({ ...origin, checksum: crc32(code) })
  await writeFileAtomically(file, [Buffer.from(`${head}\n`), code])
}

type Place = {
  file: string
  reading: Promise<KeptScript | undefined>
  browser: CdpSession
  page: CdpSession
}

export function connectCompiledScript({ file, reading, browser, page }: Place): CompiledScript {
  const naming = nameBrowser(browser)
  const findKept = async () => {
    const [kept, name] = await Promise.all([reading, naming])
    return kept?.browser === name ? kept : undefined
  }
  const finding = findKept().catch(() => undefined)
  let isLent = false
  // Whatever it was, the next start does without.
  page.on('Inspector.targetCrashed', () => rm(file, { force: true }).catch(() => undefined))
  page.send('Inspector.enable').catch(() => undefined)

  const keep = async () => {
    const url = await evaluate(page, () => document.scripts[0]?.src)
    if (!url || url === (await finding)?.url) return
    let data: string | undefined
    page.on('Page.compilationCacheProduced', produced => {
      data = produced.data
    })
    await page.send('Page.produceCompilationCache', { scripts: [{ url }] })
    await evaluate(page, runOnceMore)
    if (!data) return // the browser does so for short scripts
    const code = Buffer.from(data, 'base64')
    await writeCompiledScript(file, { url, browser: await naming, code })
  }
  let keeping: Promise<void> | undefined

  return {
    deliver: async send => {
      const kept = await finding
      const sending = send()
      // From its document on, the page has the process that its scripts will run in. The script comes later,
      // and need not wait: without this, the browser would only compile it.
      if (kept && !isLent) {
        isLent = true
        lend(page, kept).catch(() => undefined)
      }
      await sending
    },
    keep: () => {
      keeping ??= keep()
      return keeping
    },
  }
}

/** Code that was compiled with other settings is refused, too. */
async function nameBrowser(browser: CdpSession): Promise<string> {
  const { product } = await browser.send('Browser.getVersion')
  return [product, ...engineSettings].join(' ')
}

async function lend(page: CdpSession, { url, code }: KeptScript): Promise<void> {
  // The protocol's types know bytes only as base64.
  const cache = { url, data: code } as object as Protocol.Page.AddCompilationCacheRequest
  await page.send('Page.addCompilationCache', cache)
}

async function evaluate<Result>(page: CdpSession, run: () => Result): Promise<Awaited<Result>> {
  const options = { expression: `(${run})()`, awaitPromise: true, returnByValue: true }
  return (await page.send('Runtime.evaluate', options)).result.value
}

/**
 * The browser hands out what it has compiled when a script runs. The wallet's does nothing in a frame.
 * Travels as text.
 */
async function runOnceMore(): Promise<void> {
  const frame = document.createElement('iframe')
  frame.hidden = true
  frame.srcdoc = `<script defer src="${document.scripts[0]?.src}"></script>`
  const loaded = new Promise(resolve => frame.addEventListener('load', resolve))
  document.body.append(frame)
  await loaded
  frame.remove()
}
