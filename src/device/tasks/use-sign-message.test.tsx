// @vitest-environment jsdom

import { bytesToHex } from '@noble/hashes/utils.js'
import { renderHook } from '@testing-library/react'
import { verifyMessage } from 'ethers'
import { afterEach, beforeEach, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { registerCoinModules } from '#core/coin-modules/coin-module-registry.ts'
import { serializeDerivationPath } from '#core/derivation/derivation-path.ts'
import type { CoinModuleDescriptor } from '#core/model/coin-module-descriptor.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { type SandboxWithKit, startSandboxWithKit } from '../connect-app/sandbox-with-kit.ts'
import { signMessage } from './use-sign-message.ts'

// The first account of the phrase that the BIP-39 vectors begin with.
const address = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const account = makeTestAccount(address, {
  freshAddress: address,
  freshAddressPath: "44'/60'/0'/0/0",
  derivationMode: '',
})
const readAddress = (reply: Uint8Array) => `0x${new TextDecoder().decode(reply.slice(-42, -2))}`

const evm = {
  family: 'evm',
  currencyIds: ['ethereum'],
  loadSetup: async () => ({
    resolver: async (transport: DeviceTransport, { path }: { path: string }) => ({
      path,
      publicKey: '',
      address: readAddress(await transport.send(0xe0, 2, 0, 0, serializeDerivationPath(path))),
    }),
    messageSigner: {
      async signMessage(transport: DeviceTransport, signer: typeof account, text: string) {
        const path = serializeDerivationPath(signer.freshAddressPath)
        const message = new TextEncoder().encode(text)
        const data = Uint8Array.of(...path, 0, 0, 0, message.length, ...message)
        const [v = 0, ...rs] = await transport.send(0xe0, 8, 0, 0, data)
        return { signature: `0x${bytesToHex(Uint8Array.of(...rs.slice(0, 64), v))}` }
      },
    },
  }),
} as Partial<CoinModuleDescriptor> as CoinModuleDescriptor

let bench: SandboxWithKit
beforeEach(async () => {
  registerCoinModules([evm])
  bench = await startSandboxWithKit()
})
afterEach(() => bench.stop())

test('a message is signed with the app of its account, or refused on the device', async () => {
  const device = { deviceId: '', modelId: 'pelloB', wired: true } as const
  const { result, unmount } = renderHook(() =>
    signMessage.useHook(device, { account, message: 'Hello' }),
  )
  const question = () => bench.device.screen().question?.title
  await expect.poll(() => result.current.requestOpenApp).toBe('Ethereum')
  bench.device.approve()
  await expect.poll(question).toBe('Sign message')
  await expect.poll(() => result.current.signMessageRequested).toBe('Hello')
  bench.device.refuse()
  await expect
    .poll(() => signMessage.mapResult(result.current))
    .toMatchObject({
      error: { name: 'UserRefusedOnDevice' },
    })
  result.current.onRetry()
  await expect.poll(question).toBe('Sign message')
  bench.device.approve()
  await expect.poll(() => result.current.signature).not.toBeNull()
  expect(verifyMessage('Hello', result.current.signature ?? '')).toBe(address)
  unmount()
})
