import { type ChildProcess, fork } from 'node:child_process'
import { pathToFileURL } from 'node:url'
import type { ZcashRequest } from '#bridge-scripts/zcash-messages.ts'
import { serveZcash } from '#bridge-scripts/zcash-process.ts'

const FLAG = '--zcash-process'

/** The utility process is this same program, started with another task. */
export function startZcashProcess(program: string, module: string | undefined): ChildProcess {
  return fork(program, [FLAG, ...(module ? [module] : [])])
}

export function isZcashProcess(args: string[]): boolean {
  return args.includes(FLAG)
}

export function runZcashProcess(args: string[]): void {
  const module = args[args.indexOf(FLAG) + 1]
  const port = {
    post: (answer: object) => process.send?.(answer),
    onRequest: (listener: (request: ZcashRequest) => void) => process.on('message', listener),
  }
  serveZcash(port, async () => {
    if (!module) throw new Error('No Zcash library: ZCASH_NATIVE_MODULE names none')
    const loaded = await import(/* @vite-ignore */ pathToFileURL(module).href)
    return { ...loaded.default, ...loaded }
  })
  process.on('disconnect', () => process.exit())
}
