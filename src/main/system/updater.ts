import { spawn } from 'node:child_process'
import { createHash, verify } from 'node:crypto'
import { createWriteStream } from 'node:fs'
import { mkdir, readFile, rm } from 'node:fs/promises'
import { extname, join } from 'node:path'
import { Readable, Transform } from 'node:stream'
import { pipeline } from 'node:stream/promises'
import type { UpdaterStatus } from '#bridge-scripts/ipc-channels.ts'
import { defineError } from '#core/errors/typed-error.ts'

export const UpdateNotTrusted = defineError('UpdateNotTrusted')
export const UpdateNotReady = defineError('UpdateNotReady')

type Update = Awaited<ReturnType<typeof parseUpdate>>
type Download = { path: string; sha512: string }

export type UpdaterOptions = {
  feed: string
  /** PEM text. */
  publicKey: string
  currentVersion: string
  directory: string
  send(status: UpdaterStatus, payload?: unknown): void
  runInstaller?: (path: string) => void
}

export type Updater = {
  /** Checks once, and downloads what is newer. */
  check(): Promise<void>
  isReady(): boolean
  /** Runs the downloaded installer, if there is one. The application must end right after. */
  install(): Promise<void>
}

export function createUpdater(options: UpdaterOptions): Updater {
  const { currentVersion, send, runInstaller = runDetached } = options
  let checking: Promise<void> | undefined
  let download: Download | undefined

  const check = async () => {
    let hasUpdate = false
    try {
      send('checking-for-update')
      // Libraries that only this needs come now: the start would wait for them.
      const [update, { gt }] = await Promise.all([readFeed(options), import('semver')])
      if (!gt(update.version, currentVersion)) return send('update-not-available')
      hasUpdate = true
      send('update-available', { version: update.version })
      download = await downloadInstaller(update, options)
      send('check-success', { version: update.version })
    } catch (error) {
      console.error('Auto-updater error:', error)
      // At an error, the user is told to download the update by hand. Offline, nobody knows of one.
      send(hasUpdate ? 'error' : 'update-not-available')
    }
  }

  return {
    check: () => {
      checking ??= check()
      return checking
    },
    isReady: () => download !== undefined,
    async install() {
      if (!download) return
      // The file has lain on the disk since it was checked.
      const hash = createHash('sha512').update(await readFile(download.path))
      if (hash.digest('hex') !== download.sha512) throw new UpdateNotTrusted()
      runInstaller(download.path)
    },
  }
}

async function readFeed({ feed, publicKey }: UpdaterOptions): Promise<Update> {
  const response = await fetch(feed)
  if (!response.ok) throw new Error(`the update feed answers ${response.status}`)
  const update = await parseUpdate(await response.json())
  const signed = Buffer.from(`${update.version}\n${update.sha512}`)
  if (!verify(null, signed, publicKey, Buffer.from(update.signature, 'base64'))) {
    throw new UpdateNotTrusted('the update is not signed with the expected key')
  }
  return update
}

/** The feed is a JSON file. The signature (Ed25519) covers the version and the installer's hash. */
async function parseUpdate(feed: unknown) {
  const { z } = await import('zod')
  const schema = z.object({
    version: z.string(),
    url: z.url({ protocol: /^https?$/ }),
    sha512: z.string().regex(/^[0-9a-f]{128}$/),
    signature: z.base64(),
  })
  return schema.parse(feed)
}

async function downloadInstaller(
  { url, sha512 }: Update,
  { directory, send }: UpdaterOptions,
): Promise<Download> {
  const path = join(directory, `installer${extname(new URL(url).pathname)}`)
  await mkdir(directory, { recursive: true, mode: 0o700 })
  await rm(path, { force: true })
  try {
    const hash = await saveFile(url, path, send)
    if (hash !== sha512) throw new UpdateNotTrusted('the download is not the file that was signed')
    return { path, sha512 }
  } catch (error) {
    // What does not fit would keep the disk full.
    await rm(path, { force: true })
    throw error
  }
}

/** Gives the hash of what it has saved. */
async function saveFile(url: string, path: string, send: UpdaterOptions['send']): Promise<string> {
  const response = await fetch(url)
  if (!response.ok || !response.body) throw new Error(`the download answers ${response.status}`)
  const total = Number(response.headers.get('content-length'))
  const hash = createHash('sha512')
  let received = 0
  let lastPercent = 0
  const measure = new Transform({
    transform(chunk, _, done) {
      hash.update(chunk)
      received += chunk.length
      const percent = total ? Math.floor((100 * received) / total) : 0
      if (percent > lastPercent) send('download-progress', { percent })
      lastPercent = percent
      done(null, chunk)
    },
  })
  await pipeline(Readable.from(response.body), measure, createWriteStream(path, { mode: 0o700 }))
  return hash.digest('hex')
}

function runDetached(path: string): void {
  const [command, args] = process.platform === 'darwin' ? ['open', [path]] : [path, []]
  spawn(command, args, { detached: true, stdio: 'ignore' }).unref()
}
