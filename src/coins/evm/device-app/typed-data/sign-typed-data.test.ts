import { expect, test } from 'vitest'
import { createContextModule } from '#clear-signing/core/context-module.ts'
import type { TypedDataFilters } from '#clear-signing/core/typed-data-filters.ts'
import type { TypedMessage } from '#clear-signing/core/typed-message.ts'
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

/**
 * The instructions that a device gets which answers each value of a message with this status, and which
 * contract is reported.
 */
async function sign(status: number, typed: TypedMessage = message) {
  const sent: number[] = []
  const reported: unknown[] = []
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
  const contextModule = createContextModule({
    loaders: [],
    typedDataLoader: async () => filters,
    reporter: {
      report: async ({ targetAddress }) => void reported.push(targetAddress),
      signReport: async () => {},
    },
  })
  const signature = await signTypedData(tools, contextModule, "44'/60'/0'/0/0", typed).catch(
    ({ errorCode }) => errorCode,
  )
  return { signature, isAskedForHashes: sent.includes(0x0c), reported }
}

test('who refuses while the fields are shown is not asked to sign their hash', async () => {
  expect(await sign(0x6985)).toMatchObject({ signature: '6985', isAskedForHashes: false })
  expect(await sign(0x6a80)).toMatchObject({ signature: { v: 0 }, isAskedForHashes: true })
})

test('reports name a contract, unless it is the account that its owners share', async () => {
  const verifyingContract = `0x${'5a'.repeat(20)}`
  const reportOf = async (primaryType: string) => {
    const types = { [primaryType]: message.types.Gift }
    const typed = { ...message, types, primaryType, domain: { verifyingContract } }
    return (await sign(0x9000, typed)).reported
  }
  expect(await reportOf('Order')).toEqual([verifyingContract])
  expect(await reportOf('SafeTx')).toEqual([null])
})
