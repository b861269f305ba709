import { Transaction } from 'ethers'
import { hexToBytes } from 'viem'
import { expect, test } from 'vitest'
import type { ClearSignContext } from '#clear-signing/core/clear-sign-context.ts'
import { createContextModule } from '#clear-signing/core/context-module.ts'
import { failure } from '#clear-signing/core/signing-services.ts'
import { NetworkDown } from '#core/network/network-errors.ts'
import type { Command } from '#device/commands/command.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { signTransaction } from './sign-transaction.ts'
import { mapTransactionToSubset } from './transaction-subset.ts'

const to = `0x${'5a'.repeat(20)}`

/** Lets a device sign that refuses the instructions with these statuses. They are written as "ins p2". */
async function sign(
  data: string,
  contexts: ClearSignContext[] = [],
  statuses: Record<string, number> = {},
) {
  const sent: string[] = []
  const reported: unknown[] = []
  const device = {
    sendCommand: async (command: Command<unknown>) => {
      const { ins, p2 } = command.getApdu()
      const instruction = [ins, p2].map(byte => byte.toString(16)).join(' ')
      sent.push(instruction)
      const status = statuses[instruction] ?? 0x9000
      const statusCode = Uint8Array.of(status >> 8, status & 0xff)
      return command.parseResponse({ data: new Uint8Array(65), statusCode }, 'tavro')
    },
    getDeviceModel: () => ({ id: 'tavro' }),
    getDeviceSessionState: () => ({}),
  }
  const tools = { device, report: () => {} } as unknown as ActionTools
  const loaders = [{ canHandle: () => true, load: async () => contexts }]
  const reporter = {
    report: async ({ targetAddress }: { targetAddress: unknown }) =>
      void reported.push(targetAddress),
    signReport: async () => {},
  }
  const transaction = Transaction.from({ type: 2, chainId: 1, to, data })
  const mapped = mapTransactionToSubset(hexToBytes(transaction.unsignedSerialized as `0x${string}`))
  const contextModule = createContextModule({ loaders, reporter })
  await signTransaction(tools, contextModule, "44'/60'/0'/0/0", mapped)
  return { sent, reported }
}

test('an app that takes no descriptor still gets the warning of a threat', async () => {
  const contexts = [
    { type: 'ETHEREUM_TRANSACTION_CHECK', payload: 'aa' },
    { type: 'ETHEREUM_TRANSACTION_INFO', payload: 'bb' },
  ] as ClearSignContext[]
  const { sent } = await sign('0x12345678', contexts, { '4 1': 0x6b00 })
  // Configuration, the refused transaction, the warning, a challenge for a name, the signature.
  expect(sent).toEqual(['6 0', '4 1', '32 1', '20 0', '4 0'])
})

test.each([
  ['does not answer', new NetworkDown(), 'undescribed'],
  ['knows nothing of it', new Error('404'), '6a80'],
])('an app that cannot show a call, while a service %s', async (_what, cause, errorCode) => {
  const contexts: ClearSignContext[] = [{ type: 'ERROR', error: failure('no token', cause) }]
  const signing = sign('0xa9059cbb', contexts, { '4 0': 0x6a80 })
  await expect(signing).rejects.toMatchObject({ errorCode })
})

test('reports name the contract that was called, and nobody whom the user pays or shares with', async () => {
  const report = async (data: string) => (await sign(data)).reported
  expect(await report('0x12345678')).toEqual([to])
  expect(await report('0x')).toEqual([null])
  expect(await report('0x6a76120200')).toEqual([null])
})
