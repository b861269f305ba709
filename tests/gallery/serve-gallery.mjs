import { mkdtempSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { createServer } from 'vite'
import { galleryConfig } from './gallery-files.mjs'

// A cache of its own: several galleries may run at once.
const cacheDir = mkdtempSync(join(tmpdir(), 'gallery-'))
process.on('exit', () => rmSync(cacheDir, { recursive: true, force: true }))
process.on('SIGINT', () => process.exit())
process.on('SIGTERM', () => process.exit())

const server = await createServer({ ...galleryConfig, cacheDir })
await server.listen()
server.printUrls()
