import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { createDesktopShell } from '../create-desktop-shell.ts'

let folder: string
beforeEach(async () => {
  folder = await mkdtemp(join(tmpdir(), 'browsing-'))
})
afterEach(() => rm(folder, { recursive: true, maxRetries: 5 }))

test('no address that the page had and no state of it stays on the disk', async () => {
  await writeFile(
    join(folder, 'page.js'),
    `history.pushState({ note: 'stateOfThePage' }, '', '#/addressOfThePage'); desktopDone()`,
  )
  await writeFile(join(folder, 'index.html'), '<script src="/page.js"></script>')
  let done = () => {}
  const visited = new Promise<void>(resolve => {
    done = resolve
  })
  const window = await createDesktopShell().openWindow({
    title: 'Browsing',
    pageDirectory: folder,
    profileDirectory: join(folder, 'profile'),
    headless: true,
    preload: `const { invoke } = desktopIpc; window.desktopDone = () => invoke('done')`,
    handle: () => done(),
  })
  await visited
  await window.close()
  const files = await readdir(join(folder, 'profile'), { recursive: true, withFileTypes: true })
  const paths = files.filter(file => file.isFile()).map(file => join(file.parentPath, file.name))
  const contents = await Promise.all(paths.map(path => readFile(path)))
  const spellings = [Buffer.from('OfThePage'), Buffer.from('OfThePage', 'utf16le')]
  const found = paths.filter((_, index) => spellings.some(text => contents[index]?.includes(text)))
  expect(found).toEqual([])
})
