import { bytesToHex } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import type { ClearSignContext } from '#clear-signing/core/clear-sign-context.ts'
import { createContextModule } from '#clear-signing/core/context-module.ts'
import type { Command } from '#device/commands/command.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { verifySafeAddress } from './verify-safe-address.ts'

const account = { type: 'ETHEREUM_SAFE', payload: 'aa'.repeat(254) } as const
const signers = { type: 'ETHEREUM_SIGNER', payload: 'bbcc' } as const

async function verify(answers: ClearSignContext[]) {
  const sent: string[] = []
  const device = {
    sendCommand: async (command: Command<unknown>) => {
      const { ins, p1, p2, data } = command.getApdu()
      sent.push(bytesToHex(Uint8Array.of(ins, p1, p2, ...data)))
      const reply = { data: Uint8Array.of(1, 2, 3, 4), statusCode: Uint8Array.of(0x90, 0) }
      return command.parseResponse(reply, 'pelloB')
    },
    getDeviceModel: () => ({ id: 'pelloB' }),
  }
  const loaders = [{ canHandle: () => true, load: async () => answers }]
  const tools = { device, report: () => {} } as unknown as ActionTools
  await verifySafeAddress(tools, createContextModule({ loaders }), `0x${'5a'.repeat(20)}`, 1)
  return sent
}

test('the device gets the account and who signs for it, or nothing at all', async () => {
  expect(await verify([account, signers])).toEqual([
    '200000',
    `36010000fe${'aa'.repeat(253)}`,
    '360000aa',
    '3601010002bbcc',
  ])
  await expect(verify([account, signers, signers])).rejects.toThrow('Invalid safe address contexts')
  const failure = { type: 'ERROR', error: new Error('no such account') } as const
  await expect(verify([account, failure])).rejects.toThrow('no such account')
})
