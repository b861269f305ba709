import { createHash } from 'node:crypto'
import { mkdirSync, rmSync } from 'node:fs'
import { createServer } from 'node:net'
import { dirname, join, resolve } from 'node:path'
import { text } from 'node:stream/consumers'
import { handOver } from '../../src/desktop/hand-over.mjs'

/**
 * Two starts in one checkout would build over each other's files. The first one hears the arguments of
 * those that come later.
 * @param {(args: string[]) => void} onLaterStart
 * @param {string[]} args
 * @returns {Promise<boolean>} false when the wallet is open already
 */
export async function isOnlyStart(onLaterStart, args, folder = join('node_modules', '.cache')) {
  const address = meetingPoint(folder)
  if (await handOver(address, args)) return false
  const server = createServer({ allowHalfOpen: true }, async socket => {
    socket.on('error', () => {}) // the other start may be gone
    onLaterStart(JSON.parse(await text(socket)))
    socket.end()
  })
  server.unref()
  try {
    mkdirSync(dirname(address), { recursive: true })
    rmSync(address, { force: true }) // its owner was killed
  } catch {
    // Without a place to meet, the wallet starts all the same.
  }
  return new Promise(resolve => {
    server.once('error', () => resolve(true))
    server.listen(address, () => resolve(true))
  })
}

/** @param {string} folder */
function meetingPoint(folder) {
  if (process.platform !== 'win32') return join(folder, 'start.sock')
  return `\\\\.\\pipe\\wallet-start-${createHash('sha256').update(resolve(folder)).digest('hex')}`
}
