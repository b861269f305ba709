import { createHash, generateKeyPairSync, sign } from 'node:crypto'
import { mkdtemp, readdir, readFile, rm, writeFile } from 'node:fs/promises'
import { createServer } from 'node:http'
import type { AddressInfo } from 'node:net'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { afterAll, afterEach, beforeAll, beforeEach, expect, test, vi } from 'vitest'
import { createUpdater } from './updater.ts'

const installer = 'echo installed'
/** What ends with it, breaks off there. */
const BREAK = '…'
const { publicKey, privateKey } = generateKeyPairSync('ed25519')
const served = new Map<string, string>()
const server = createServer(({ url = '' }, response) => {
  const text = served.get(url) ?? ''
  if (!text.endsWith(BREAK)) return response.end(text)
  response.writeHead(200, { 'content-length': 1000 }).write(text, () => response.destroy())
})
let directory: string

beforeAll(async () => {
  await new Promise<void>(resolve => server.listen(0, '127.0.0.1', resolve))
  vi.spyOn(console, 'error').mockReturnValue()
})
afterAll(() => {
  server.close()
})
beforeEach(async () => {
  directory = await mkdtemp(join(tmpdir(), 'updater-'))
})
afterEach(() => rm(directory, { recursive: true }))

function offer(version: string, { file = installer, signedVersion = version } = {}) {
  const address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`
  const sha512 = createHash('sha512').update(installer).digest('hex')
  const signature = sign(null, Buffer.from(`${signedVersion}\n${sha512}`), privateKey)
  const feed = {
    version,
    url: `${address}/new.sh`,
    sha512,
    signature: signature.toString('base64'),
  }
  served.set('/feed', JSON.stringify(feed)).set('/new.sh', file)

  const statuses: string[] = []
  const runInstaller = vi.fn()
  const updater = createUpdater({
    feed: `${address}/feed`,
    publicKey: publicKey.export({ type: 'spki', format: 'pem' }).toString(),
    currentVersion: '4.26.0',
    directory,
    send: status => statuses.push(status),
    runInstaller,
  })
  return { updater, statuses, runInstaller }
}

test('a newer version is downloaded, checked and run', async () => {
  const { updater, statuses, runInstaller } = offer('4.27.0')
  await Promise.all([updater.check(), updater.check()])
  expect(statuses).toEqual([
    'checking-for-update',
    'update-available',
    'download-progress',
    'check-success',
  ])
  await updater.install()
  const path = runInstaller.mock.calls[0]?.[0]
  expect(await readFile(path, 'utf8')).toBe(installer)

  await writeFile(path, 'echo replaced')
  await expect(updater.install()).rejects.toMatchObject({ name: 'UpdateNotTrusted' })
  expect(runInstaller).toHaveBeenCalledOnce()
})

test.each([
  ['an older version', offer, '4.25.0', {}, 'update-not-available'],
  ['a changed installer', offer, '4.27.0', { file: 'echo malware' }, 'error'],
  ['half an installer', offer, '4.27.0', { file: `echo${BREAK}` }, 'error'],
  [
    'an old signature on a new version',
    offer,
    '5.0.0',
    { signedVersion: '4.20.0' },
    'update-not-available',
  ],
])('%s is not run', async (_, make, version, changes, status) => {
  const { updater, statuses, runInstaller } = make(version, changes)
  await updater.check()
  await updater.install()
  expect(statuses.at(-1)).toBe(status)
  expect(runInstaller).not.toHaveBeenCalled()
  expect(await readdir(directory)).toEqual([])
})
