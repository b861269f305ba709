import { type ChildProcess, spawn } from 'node:child_process'
import { readFile } from 'node:fs/promises'
import { join } from 'node:path'
import { type Browser, connect, type Page } from 'puppeteer-core'
import { vi } from 'vitest'

export type RunningWallet = {
  page: Page
  /** Ends the main process at once, as a power cut would. */
  kill(): Promise<void>
  close(): Promise<void>
}

type Start = { dataDirectory: string; settings: Record<string, string>; args?: string[] }

/** Starts the built application without a visible window and waits for its page. */
export async function startWallet({
  dataDirectory,
  settings,
  args = [],
}: Start): Promise<RunningWallet> {
  const process = spawn(globalThis.process.execPath, ['dist/main/main.js', ...args], {
    env: {
      ...globalThis.process.env,
      ...settings,
      WALLET_DATA_DIRECTORY: dataDirectory,
      WALLET_HEADLESS: '1',
      WALLET_DEBUGGING: '1',
    },
    stdio: ['ignore', 'ignore', 'inherit'],
  })
  const exited = new Promise<void>(resolve => process.once('exit', () => resolve()))
  const browser = await connectToBrowser(process, join(dataDirectory, 'browser'))
  const page = await findPage(browser)
  return {
    page,
    kill: async () => {
      process.kill('SIGKILL')
      await exited
    },
    close: async () => {
      await browser.disconnect()
      process.kill('SIGTERM')
      await exited
    },
  }
}

async function connectToBrowser(process: ChildProcess, profile: string): Promise<Browser> {
  return vi.waitFor(
    async () => {
      if (process.exitCode !== null) throw new Error(`The wallet ended with ${process.exitCode}`)
      const [port, path] = (await readFile(join(profile, 'DevToolsActivePort'), 'utf8')).split('\n')
      return connect({
        browserWSEndpoint: `ws://127.0.0.1:${port}${path}`,
        defaultViewport: null,
      })
    },
    { timeout: 20_000, interval: 50 },
  )
}

async function findPage(browser: Browser): Promise<Page> {
  const target = await browser.waitForTarget(target => target.url().includes('/index.html'))
  const page = await target.page()
  if (!page) throw new Error('The window has no page')
  return page
}
