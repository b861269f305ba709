import { mkdir, mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDesktopShell } from '../create-desktop-shell.ts'
import { readCompiledScript } from './compiled-script.ts'

/** In characters. The browser keeps nothing of shorter scripts. */
const SHORTEST_COMPILED = 2000

let folder: string
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'compiled-script-'))
  await writeFile(join(folder, 'index.html'), '<body><script defer src="/page.js"></script>')
})
afterEach(() => rm(folder, { recursive: true, maxRetries: 5 }))

/** Gives what the page's script says. */
async function openPage(text: string, { keeps = false } = {}): Promise<unknown> {
  const script = `if (window === top) say('${text}')`
  await writeFile(join(folder, 'page.js'), script.padEnd(SHORTEST_COMPILED))
  let hear: (text: unknown) => void
  const said = new Promise(resolve => {
    hear = resolve
  })
  const window = await createDesktopShell().openWindow({
    title: 'Compiled',
    pageDirectory: folder,
    profileDirectory: join(folder, 'profile'),
    headless: true,
    preload: `const { invoke } = desktopIpc; window.say = text => invoke('say', text)`,
    handle: (_channel, [text]) => hear(text),
  })
  try {
    const answer = await said
    if (keeps) await window.keepCompiledScript()
    return answer
  } finally {
    await window.close()
  }
}

test('what the browser has compiled never takes the place of the page that is there', async () => {
  await openPage('first', { keeps: true })
  const file = join(folder, 'profile', 'compiled-script')
  expect(await readCompiledScript(file)).toMatchObject({ url: expect.stringMatching('/page.js') })
  expect(await openPage('first')).toBe('first')
  expect(await openPage('other')).toBe('other')

  const content = await readFile(file)
  await writeFile(file, content.fill(0, content.length - 50)) // as a power cut leaves it
  expect(await readCompiledScript(file)).toBeUndefined()
  expect(await openPage('first')).toBe('first')
})

test('what cannot be kept takes no room on the disk', async () => {
  const profile = join(folder, 'profile')
  await mkdir(join(profile, 'compiled-script'), { recursive: true }) // nothing can take its place
  await expect(openPage('first', { keeps: true })).rejects.toThrow('compiled-script')
  expect(await readdir(profile)).not.toContain('compiled-script.tmp')
})
