import { bytesToHex } from '@noble/hashes/utils.js'
import {
  type ParsedPczt,
  type ZcashAnswer,
  type ZcashOperation,
  type ZcashRequest,
  type ZcashSyncRequest,
  type ZcashSyncResult,
  zcashRequestTypes,
} from './zcash-messages.ts'

type NativeMethod = (...args: never[]) => unknown

/** What the native library must offer. The private sync and the details are optional. */
export type ZcashNativeModule = Record<(typeof requiredMethods)[number], NativeMethod> & {
  startSync?(
    request: ZcashSyncRequest,
    onResult: (result: ZcashSyncResult) => void,
    signal: AbortSignal,
  ): Promise<void>
} & Partial<Record<ZcashOperation, NativeMethod>>

const requiredMethods = [
  'parsePczt',
  'buildTransaction',
  'buildIronwoodTransaction',
  'finalizeTransaction',
  'broadcastTransaction',
] as const

type Call = (...args: unknown[]) => unknown
type Port = {
  post(answer: ZcashAnswer): void
  onRequest(listener: (r: ZcashRequest) => void): void
}

/** Answers the main process from the utility process, one message for each request. */
export function serveZcash(port: Port, importModule: () => Promise<object>): void {
  const syncs = new Map<string, AbortController>()
  let loading: Promise<ZcashNativeModule> | undefined

  const run = async ({ type, requestId, args }: ZcashRequest): Promise<unknown> => {
    if (type === zcashRequestTypes.stopSync) return syncs.get(String(args[0]))?.abort()
    loading ??= importModule().then(checkModule)
    const native = await loading
    if (type === zcashRequestTypes.startSync) return sync(native, requestId, args)
    return call(native, type, args)
  }

  const sync = async (native: ZcashNativeModule, requestId: string, args: unknown[]) => {
    const controller = new AbortController()
    syncs.set(requestId, controller)
    const onResult = (result: ZcashSyncResult) =>
      port.post({ type: 'start-sync-progress', requestId, result: toPlainData(result) as never })
    try {
      await method(native, 'startSync')(...args, onResult, controller.signal)
    } finally {
      syncs.delete(requestId)
    }
  }

  port.onRequest(async request => {
    const { type, requestId } = request
    try {
      port.post({ type: `${type}-result`, requestId, result: toPlainData(await run(request)) })
    } catch (error) {
      const message = error instanceof Error ? error.message : String(error)
      port.post({ type: `${type}-error`, requestId, message })
    }
  })
}

function checkModule(module: object): ZcashNativeModule {
  const missing = requiredMethods.filter(
    name => typeof (module as Record<string, unknown>)[name] !== 'function',
  )
  if (missing.length) throw new Error(`The Zcash module lacks ${missing.join(', ')}`)
  return module as ZcashNativeModule
}

async function call(
  native: ZcashNativeModule,
  type: ZcashRequest['type'],
  args: unknown[],
): Promise<unknown> {
  const operation = Object.entries(zcashRequestTypes).find(([, name]) => name === type)?.[0]
  const result = await method(native, operation ?? type)(...args)
  const isBuild = operation === 'buildTransaction' || operation === 'buildIronwoodTransaction'
  return isBuild ? withParsedPczt(native, result as BuildResult) : result
}

function method(native: ZcashNativeModule, name: string): Call {
  const found = (native as Record<string, unknown>)[name]
  if (typeof found !== 'function') throw new Error(`The Zcash module does not offer ${name}`)
  return found.bind(native)
}

type BuildResult = { pcztHex: string; nActionsIronwood?: number }

/** The device signs what was parsed: a bundle lost on the way would be money lost. */
async function withParsedPczt(native: ZcashNativeModule, result: BuildResult): Promise<object> {
  const pcztTransaction = completePczt(await method(native, 'parsePczt')(result.pcztHex))
  if ((result.nActionsIronwood ?? 0) > 0 && !pcztTransaction.ironwoodBundle) {
    throw new Error('The parsed transaction lost its Ironwood bundle')
  }
  return { ...result, pcztTransaction }
}

/** The library leaves out what is absent; the device's code reads null. */
function completePczt(parsed: unknown): ParsedPczt {
  const pczt = parsed as Partial<ParsedPczt>
  return {
    global: { ...pczt.global, fallbackLockTime: pczt.global?.fallbackLockTime ?? null },
    transparentInputs: (pczt.transparentInputs ?? []).map(input => ({
      ...input,
      sequence: input.sequence ?? null,
    })),
    transparentOutputs: (pczt.transparentOutputs ?? []).map(output => ({
      ...output,
      value: output.value ?? null,
      derivation: output.derivation ?? null,
    })),
    orchardBundle: pczt.orchardBundle ?? null,
    ironwoodBundle: pczt.ironwoodBundle ?? null,
  }
}

/** Bytes become hexadecimal text and whole numbers plain ones: messages are JSON. */
function toPlainData(value: unknown): unknown {
  if (value instanceof Uint8Array) return bytesToHex(value)
  if (typeof value === 'bigint') {
    const number = Number(value)
    if (!Number.isSafeInteger(number)) throw new RangeError(`${value} is too large`)
    return number
  }
  if (Array.isArray(value)) return value.map(toPlainData)
  if (!(value instanceof Object)) return value
  return Object.fromEntries(
    Object.entries(value).map(([name, inner]) => [name, toPlainData(inner)]),
  )
}
