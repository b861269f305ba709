import { createHash } from 'node:crypto'
import { mkdir, rm } from 'node:fs/promises'
import { createServer, type Server } from 'node:net'
import { join, relative, resolve } from 'node:path'
import { text } from 'node:stream/consumers'
import { setTimeout as delay } from 'node:timers/promises'
import { handOver } from './hand-over.mjs'
import { makePrivateDirectory } from './system/private-directory.ts'

/**
 * One application runs for each data directory. The first one gets the arguments of those that
 * start later (deep links among them) and they end.
 */
export type Instance = {
  /** The listener also gets what came before it. */
  onOpened(listener: (args: string[]) => void): void
  release(): Promise<void>
}

/** Gives nothing when another instance runs already; it has been handed `args` then. */
export async function claimInstance(
  dataDirectory: string,
  args: string[],
): Promise<Instance | undefined> {
  await makePrivateDirectory(dataDirectory)
  const address = meetingPoint(resolve(dataDirectory))
  const server = createServer()
  return inTurn(join(dataDirectory, 'instance.turn'), async () => {
    if (!(await listen(server, address))) {
      if (await handOver(address, args)) return
      // Its owner was killed.
      await rm(address, { force: true })
      if (!(await listen(server, address))) throw new Error(`${address} is taken`)
    }
    return receiveArguments(server)
  })
}

/** Milliseconds. Whoever has the turn for longer was killed. */
const LONGEST_TURN = 2000

/** Of two starts that find a dead owner, the second one would push out the first. */
async function inTurn<Result>(turn: string, work: () => Promise<Result>): Promise<Result> {
  const end = Date.now() + LONGEST_TURN
  while (!(await makeDirectory(turn)) && Date.now() < end) await delay(10)
  try {
    return await work()
  } finally {
    await rm(turn, { recursive: true, force: true })
  }
}

/** False when it is there already. */
async function makeDirectory(path: string): Promise<boolean> {
  try {
    await mkdir(path)
    return true
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'EEXIST') return false
    throw error
  }
}

function meetingPoint(directory: string): string {
  if (process.platform !== 'win32') {
    const path = join(directory, 'instance.sock')
    const shorter = relative('', path)
    // The system takes some hundred characters, and checkouts can lie deep.
    return shorter.length < path.length ? shorter : path
  }
  return `\\\\.\\pipe\\wallet-${createHash('sha256').update(directory).digest('hex')}`
}

function listen(server: Server, address: string): Promise<boolean> {
  return new Promise((resolve, reject) => {
    const fail = (error: NodeJS.ErrnoException) => {
      if (error.code === 'EADDRINUSE') resolve(false)
      else reject(error)
    }
    server.once('error', fail)
    server.listen(address, () => {
      server.off('error', fail)
      resolve(true)
    })
  })
}

function receiveArguments(server: Server): Instance {
  const early: string[][] = []
  let receive = (args: string[]) => {
    early.push(args)
  }
  server.on('connection', async socket => {
    try {
      const args: unknown = JSON.parse(await text(socket))
      if (Array.isArray(args)) receive(args.map(String))
    } catch (error) {
      console.warn('Another start of the application sent no arguments', error)
    }
  })
  // The application may end while it waits for others.
  server.unref()
  return {
    onOpened: listener => {
      receive = listener
      for (const args of early.splice(0)) listener(args)
    },
    release: () => new Promise(resolve => server.close(() => resolve())),
  }
}
