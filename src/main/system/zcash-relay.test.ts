import type { ChildProcess } from 'node:child_process'
import { EventEmitter } from 'node:events'
import { expect, test, vi } from 'vitest'
import type { ZcashRequest, ZcashSyncResult } from '#bridge-scripts/zcash-messages.ts'
import { serveZcash } from '#bridge-scripts/zcash-process.ts'
import { createZcashRelay } from './zcash-relay.ts'

const parsed = {
  global: {},
  transparentInputs: [{ value: 5n }],
  transparentOutputs: [{}],
  ironwoodBundle: { valueBalance: -7n, anchor: new Uint8Array([0, 255]) },
}
const native = {
  parsePczt: (pczt: string) => (pczt === 'lossy' ? { global: {} } : parsed),
  buildTransaction: async () => ({ pcztHex: 'aa' }),
  buildIronwoodTransaction: async ({ recipient }: { recipient: string }) => ({
    pcztHex: recipient,
    nActionsIronwood: 2,
  }),
  finalizeTransaction: () => new Uint8Array([1, 2]),
  broadcastTransaction: async () => {
    throw new Error('rejected by the network')
  },
  startSync: async (_: object, onResult: (r: unknown) => void, signal: AbortSignal) => {
    onResult({ processedBlocks: 10, remainingBlocks: 5, transactions: [] })
    await new Promise(resolve => signal.addEventListener('abort', resolve))
  },
}

/** The relay and the process, joined without a process between them. */
function connect(module: object) {
  const child = Object.assign(new EventEmitter(), {
    send: (request: ZcashRequest) => child.emit('request', request),
    kill: () => child.emit('exit'),
  })
  const port = {
    post: (answer: object) => child.emit('message', JSON.parse(JSON.stringify(answer))),
    onRequest: (listener: (request: ZcashRequest) => void) => child.on('request', listener),
  }
  serveZcash(port, async () => module)
  return createZcashRelay(() => child as unknown as ChildProcess)
}

test('answers are plain data, and failures keep the message of the library', async () => {
  const zcash = connect(native)
  expect(await zcash.request('buildIronwoodTransaction', [{ recipient: 'bb' }])).toMatchObject({
    pcztHex: 'bb',
    pcztTransaction: {
      global: { fallbackLockTime: null },
      transparentInputs: [{ value: 5, sequence: null }],
      transparentOutputs: [{ value: null, derivation: null }],
      orchardBundle: null,
      ironwoodBundle: { valueBalance: -7, anchor: '00ff' },
    },
  })
  expect(await zcash.request('finalizeTransaction', [{}])).toBe('0102')
  await expect(zcash.request('broadcastTransaction', ['', ''])).rejects.toThrow(
    'rejected by the network',
  )
  await expect(zcash.request('buildIronwoodTransaction', [{ recipient: 'lossy' }])).rejects.toThrow(
    'lost its Ironwood bundle',
  )
  await expect(zcash.request('transactionDetails', [{}])).rejects.toThrow('transactionDetails')
})

test('a library without the needed methods is refused by their names', async () => {
  const { parsePczt, buildTransaction } = native
  await expect(
    connect({ parsePczt, buildTransaction }).request('buildTransaction', []),
  ).rejects.toThrow(/lacks buildIronwoodTransaction, finalizeTransaction, broadcastTransaction/)
})

test('a sync gives results until it is stopped, and fails when the process ends', async () => {
  const zcash = connect(native)
  const results: ZcashSyncResult[] = []
  const syncing = zcash.sync('one', [{}], result => results.push(result))
  await vi.waitFor(() => expect(results).toMatchObject([{ processedBlocks: 10 }]))
  await zcash.request('stopSync', ['one'])
  await syncing

  const cut = zcash.sync('two', [{}], () => zcash.stop())
  await expect(cut).rejects.toMatchObject({ name: 'ZcashProcessError' })
})
