import { fork } from 'node:child_process'
import { once } from 'node:events'
import { mkdtemp, readdir, readFile, rm } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { build } from 'vite'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { passwordAfter } from './crash-rounds.ts'
import { Database } from './database.ts'

let folder: string

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'database-'))
  await build({
    configFile: false,
    logLevel: 'error',
    ssr: { noExternal: true },
    build: { ssr: join(import.meta.dirname, 'crash-writer.ts'), outDir: folder },
  })
})
afterAll(() => rm(folder, { recursive: true }))

test('a process killed while it writes or changes the password leaves whole files', async () => {
  const name = (await readdir(folder)).find(name => name.startsWith('crash-writer')) ?? ''
  const lanes = [1, 2, 3].map(lane =>
    killAgainAndAgain(join(folder, name), join(folder, `${lane}`)),
  )
  expect(Math.max(...(await Promise.all(lanes)))).toBeGreaterThan(0)
})

/** Gives the number of password changes that it got through. */
async function killAgainAndAgain(program: string, directory: string): Promise<number> {
  let last = { written: 0, protected: 0 }
  for (let kill = 0; kill < 10; kill++) {
    const child = fork(program, [directory, String(last.protected + 1)])
    child.on('message', message => Object.assign(last, message))
    await once(child, 'message')
    await new Promise(resolve => setTimeout(resolve, Math.random() * 40))
    child.kill('SIGKILL')
    await once(child, 'exit')
    last = await readBack(directory, last)
  }
  return last.protected
}

/** What was confirmed must be there; what was under way may be, as a whole. */
async function readBack(directory: string, last: { written: number; protected: number }) {
  const database = new Database({ directory })
  const isProtected = await database.hasEncryptionKey()
  const rounds = [last.protected, last.protected + 1]
  let protectedRound = rounds.find(round => !passwordAfter(round) && !isProtected)
  for (const round of rounds) {
    const password = passwordAfter(round)
    if (!password || !(await database.isEncryptionKeyCorrect(password))) continue
    protectedRound = round
    await database.setEncryptionKey(password)
  }
  expect(protectedRound, 'the password before or after the change').toBeDefined()

  const written = await Promise.all(
    ['accounts', 'settings', 'trustchain'].map(key => database.getKey('app', `${key}.round`)),
  )
  expect(new Set(written).size, 'written together').toBe(1)
  expect([last.written, last.written + 1]).toContain(written[0])
  expect([last.written, last.written + 1]).toContain(await database.getKey('other', 'round'))
  expect(database.damagedFiles).toEqual([])
  JSON.parse(await readFile(join(directory, 'app.json'), 'utf8'))
  return { written: Number(written[0]), protected: Number(protectedRound) }
}
