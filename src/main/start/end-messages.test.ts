import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import type { Message } from '#desktop/dialogs.ts'
import { Database } from '../database/database.ts'
import { storeRest } from './end-messages.ts'
import { readMainSettings } from './main-settings.ts'
import { runToTheEnd } from './run-application.ts'

let folder: string
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'end-'))
  vi.spyOn(console, 'error').mockReturnValue()
})
afterEach(() => rm(folder, { recursive: true, maxRetries: 5 }))

function run(dataDirectory: string, tell: (message: Message) => Promise<boolean>) {
  const settings = readMainSettings({
    WALLET_DATA_DIRECTORY: dataDirectory,
    WALLET_HEADLESS: '1',
  })
  return runToTheEnd({ program: '', pageDirectory: folder, settings, args: [], tell })
}

test('says why it cannot start', async () => {
  await writeFile(join(folder, 'file'), '')
  const tell = vi.fn(async () => true)
  const data = join(folder, 'file', 'data')
  expect(await run(data, tell)).toBe(false)
  expect(tell).toHaveBeenCalledWith(
    expect.objectContaining({
      text: expect.stringContaining(`cannot write to its folder ${data}`),
    }),
  )
})

test.runIf(process.platform === 'linux')('says when only its window has died', async () => {
  const profile = join(folder, 'data', 'browser')
  await writeFile(join(folder, 'index.html'), '<script src="/page.js"></script>')
  await writeFile(join(folder, 'page.js'), `zvk.db.setKey('found', 'open', true)`)
  const tell = vi.fn(async () => false)
  const end = run(join(folder, 'data'), tell)
  await vi.waitFor(() => readFile(join(folder, 'data', 'found.json')))
  process.kill(await findBrowser(profile), 'SIGKILL')
  expect(await end).toBe(true)
  expect(tell).toHaveBeenCalledExactlyOnceWith(
    expect.objectContaining({ text: expect.stringContaining('ended unexpectedly') }),
  )
})

async function findBrowser(profile: string): Promise<number> {
  const programs = await Promise.all(
    (await readdir('/proc')).map(async id => {
      const line = await readFile(`/proc/${id}/cmdline`, 'utf8').catch(() => '')
      return { id: Number(id), line }
    }),
  )
  const isBrowser = (line: string) => !line.includes('--type=')
  const own = programs.filter(({ line }) => line.includes(`--user-data-dir=${profile}`))
  return own.find(({ line }) => isBrowser(line))?.id as number
}

test('lets the user make room for what a full disk refused', async () => {
  const database = new Database({ directory: folder })
  const obstacle = join(folder, 'app.json.tmp')
  await database.setKey('app', 'wallet', 0)
  await mkdir(obstacle)
  await database.setKey('app', 'wallet', 1).catch(() => undefined)
  const tell = vi.fn(async () => {
    if (tell.mock.calls.length === 2) await rm(obstacle, { recursive: true })
    return true
  })
  await storeRest(tell, database)
  expect(tell).toHaveBeenCalledTimes(2)
  expect(await new Database({ directory: folder }).getKey('app', 'wallet')).toBe(1)
})
