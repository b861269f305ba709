import { Transaction } from 'ethers'
import { hexToBytes } from 'viem'
import { expect, test } from 'vitest'
import { createContextModule } from '#clear-signing/core/context-module.ts'
import type { Command } from '#device/commands/command.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { signTransaction } from './sign-transaction.ts'
import { mapTransactionToSubset } from './transaction-subset.ts'

test('an app that takes no descriptor still gets the warning of a threat', async () => {
  const sent: string[] = []
  const device = {
    sendCommand: async (command: Command<unknown>) => {
      const { ins, p2 } = command.getApdu()
      sent.push([ins, p2].map(byte => byte.toString(16)).join(' '))
      const isStored = ins === 4 && p2 === 1
      const statusCode = isStored ? Uint8Array.of(0x6b, 0) : Uint8Array.of(0x90, 0)
      return command.parseResponse({ data: new Uint8Array(65), statusCode }, 'tavro')
    },
    getDeviceModel: () => ({ id: 'tavro' }),
    getDeviceSessionState: () => ({}),
  }
  const contexts = [
    { type: 'ETHEREUM_TRANSACTION_CHECK', payload: 'aa' },
    { type: 'ETHEREUM_TRANSACTION_INFO', payload: 'bb' },
  ] as const
  const loaders = [{ canHandle: () => true, load: async () => [...contexts] }]
  const tools = { device, report: () => {} } as unknown as ActionTools
  const to = `0x${'5a'.repeat(20)}`
  const call = Transaction.from({ type: 2, chainId: 1, to, data: '0x12345678' })
  const mapped = mapTransactionToSubset(hexToBytes(call.unsignedSerialized as `0x${string}`))
  await signTransaction(tools, createContextModule({ loaders }), "44'/60'/0'/0/0", mapped)
  // Configuration, the refused transaction, the warning, a challenge for a name, the signature.
  expect(sent).toEqual(['6 0', '4 1', '32 1', '20 0', '4 0'])
})
