import type { ChildProcess } from 'node:child_process'
import { randomUUID } from 'node:crypto'
import {
  type ZcashAnswer,
  type ZcashOperation,
  type ZcashRequest,
  type ZcashSyncResult,
  zcashRequestTypes,
} from '#bridge-scripts/zcash-messages.ts'
import { defineError } from '#core/errors/typed-error.ts'

export const ZcashProcessError = defineError('ZcashProcessError')

type Waiting = {
  resolve(result: unknown): void
  reject(error: Error): void
  onResult?: (result: ZcashSyncResult) => void
}

export type ZcashRelay = {
  request<Result>(operation: ZcashOperation, args: unknown[]): Promise<Result>
  /** Gives results until the scan has caught up or `stopSync` names it. */
  sync(syncId: string, args: unknown[], onResult: (result: ZcashSyncResult) => void): Promise<void>
  /** Ends the utility process and all that it does. */
  stop(): void
}

/** The native library runs in a process of its own, started by the first request: it may crash. */
export function createZcashRelay(startProcess: () => ChildProcess): ZcashRelay {
  const waiting = new Map<string, Waiting>()
  let child: ChildProcess | undefined

  const start = () => {
    const started = startProcess()
    const endStarted = (reason: string) => {
      if (child === started) end(reason)
    }
    started.on('message', receive)
    started.on('exit', () => endStarted('The Zcash process ended'))
    started.on('error', error => endStarted(error.message))
    return started
  }

  const end = (reason: string) => {
    child?.kill()
    child = undefined
    for (const { reject } of waiting.values()) reject(new ZcashProcessError(reason))
    waiting.clear()
  }

  const receive = (message: unknown) => {
    const answer = message as ZcashAnswer
    const request = waiting.get(answer.requestId)
    if (answer.type === 'start-sync-progress') {
      request?.onResult?.(answer.result)
      return
    }
    waiting.delete(answer.requestId)
    if ('message' in answer) request?.reject(new ZcashProcessError(answer.message))
    else request?.resolve(answer.result)
  }

  const post = (request: ZcashRequest, onResult?: Waiting['onResult']) =>
    new Promise<unknown>((resolve, reject) => {
      child ??= start()
      waiting.set(request.requestId, { resolve, reject, onResult })
      child.send(request)
    })

  return {
    request: <Result>(operation: ZcashOperation, args: unknown[]) =>
      post({
        type: zcashRequestTypes[operation],
        requestId: randomUUID(),
        args,
      }) as Promise<Result>,
    async sync(syncId, args, onResult) {
      await post({ type: zcashRequestTypes.startSync, requestId: syncId, args }, onResult)
    },
    stop: () => end('The Zcash process was stopped'),
  }
}
