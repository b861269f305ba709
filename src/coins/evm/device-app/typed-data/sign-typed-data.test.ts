import { expect, test } from 'vitest'
import { createContextModule } from '#clear-signing/core/context-module.ts'
import type { TypedDataFilters } from '#clear-signing/core/typed-data-filters.ts'
import type { Command } from '#device/commands/command.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { signTypedData } from './sign-typed-data.ts'

const filters: TypedDataFilters = {
  messageInfo: { displayName: 'Gift', filtersCount: 0, signature: 'aa' },
  filters: {},
  tokens: {},
  trustedNamesAddresses: {},
  calldatas: {},
}
const message = {
  types: { Gift: [{ name: 'amount', type: 'uint256' }] },
  primaryType: 'Gift',
  domain: { chainId: 1 },
  message: { amount: '7' },
}

/** The instructions that a device gets which answers each value of a message with this status. */
async function sign(status: number) {
  const sent: number[] = []
  const device = {
    sendCommand: async (command: Command<unknown>) => {
      const { ins } = command.getApdu()
      sent.push(ins)
      const answer = ins === 0x1c ? status : 0x9000
      const statusCode = Uint8Array.of(answer >> 8, answer & 0xff)
      return command.parseResponse({ data: new Uint8Array(65), statusCode }, 'pelloB')
    },
    getDeviceModel: () => ({ id: 'pelloB' }),
    getDeviceSessionState: () => ({}),
  }
  const tools = { device, report: () => {} } as unknown as ActionTools
  const contextModule = createContextModule({ loaders: [], typedDataLoader: async () => filters })
  const signature = await signTypedData(tools, contextModule, "44'/60'/0'/0/0", message).catch(
    ({ errorCode }) => errorCode,
  )
  return { signature, isAskedForHashes: sent.includes(0x0c) }
}

test('who refuses while the fields are shown is not asked to sign their hash', async () => {
  expect(await sign(0x6985)).toEqual({ signature: '6985', isAskedForHashes: false })
  expect(await sign(0x6a80)).toMatchObject({ signature: { v: 0 }, isAskedForHashes: true })
})
