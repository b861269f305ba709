import { Transaction, verifyMessage, verifyTypedData } from 'ethers'
import { firstValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { makeTestAccount } from '#core/accounts/account-fixtures.ts'
import { KovaConfig } from '#core/config/kova-config.ts'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { DmkTransportAdapter } from '#device/device-access/kit-adapter.ts'
import { actionOutput } from '#device/device-actions/action-output.ts'
import { configDefaults } from './chains.ts'
import { createEvmSigner } from './device-app/evm-signer.ts'
import { createSignerEth } from './device-app/kit/signer-eth.ts'
import { evmSetup } from './signer.ts'

// The first account of the phrase that the BIP-39 vectors begin with.
const owner = '0x9858EfFD232B4033E47d90003D41EC34EcaEda94'
const path = "44'/60'/0'/0/0"
const account = makeTestAccount(owner, { freshAddress: owner, freshAddressPath: path })

let bench: SandboxWithKit
let transport: DmkTransportAdapter
beforeAll(async () => {
  KovaConfig.setAllOverrides(configDefaults)
  bench = await startSandboxWithKit()
  bench.device.configure({ answers: { answer: 'approve', after: 0 } })
  const [device] = await firstValueFrom(bench.kit.listenToAvailableDevices())
  if (!device) throw new Error('no device')
  transport = new DmkTransportAdapter(bench.kit, await bench.kit.connect(device))
  await actionOutput(createSignerEth(transport).getAddress(path))
})
afterAll(async () => {
  KovaConfig.setAllOverrides({})
  await bench.stop()
})

async function signMessage(text: string) {
  const prepared = evmSetup.messageSigner?.prepareMessageToSign?.({ account, message: text })
  const signed = await evmSetup.messageSigner?.signMessage(transport, account, prepared)
  return { standard: prepared?.standard, signature: signed?.signature ?? '' }
}

test('text is signed as it stands, and typed data by its fields', async () => {
  bench.device.configure({ blindSigning: true })
  for (const text of ['Grüß Gott', '42', '{"types": {}}']) {
    const { standard, signature } = await signMessage(text)
    expect(standard).toBe('EIP191')
    expect(verifyMessage(text, signature)).toBe(owner)
  }
  const types = { Note: [{ name: 'text', type: 'string' }] }
  const [domain, message] = [{ name: 'Notes', chainId: 1 }, { text: 'Grüß Gott' }]
  const note = JSON.stringify({ types, primaryType: 'Note', domain, message })
  const { standard, signature } = await signMessage(note)
  expect(standard).toBe('EIP712')
  expect(verifyTypedData(domain, types, message, signature)).toBe(owner)
})

test('of typed data, its user reads what is signed and nothing else', () => {
  const types = {
    EIP712Domain: [{ name: 'chainId', type: 'uint256' }],
    Note: [{ name: 'text', type: 'string' }],
    Book: [{ name: 'notes', type: 'Note[]' }],
  }
  const signed = { message: { notes: [{ text: 'Pay' }] }, domain: { chainId: 1 }, types }
  const text = JSON.stringify({
    types,
    domain: { name: 'Harmless', chainId: 1 },
    remark: 'harmless',
    message: { remark: 'harmless', notes: [{ remark: 'harmless', text: 'Pay' }] },
    primaryType: 'Book',
  })
  const prepared = evmSetup.messageSigner?.prepareMessageToSign?.({ account, message: text })
  expect(JSON.stringify(prepared?.message)).toBe(JSON.stringify({ primaryType: 'Book', ...signed }))
})

test('typed data with a wrong value never reach the device', async () => {
  const types = { Order: [{ name: 'amount', type: 'uint256' }] }
  const order = { types, primaryType: 'Order', domain: {}, message: { amount: '1.5' } }
  await expect(signMessage(JSON.stringify(order))).rejects.toMatchObject({
    name: 'UnreadableTypedData',
  })
})

test('the wallet says when the device cannot show a call, and when its user refuses', async () => {
  const currency = getCryptoCurrencyById('base')
  const request = { path, currency, derivationMode: '', verify: true }
  expect(await evmSetup.resolver(transport, request)).toMatchObject({ path, address: owner })

  bench.device.configure({ blindSigning: false })
  const fields = { chainId: 8453, type: 2, maxFeePerGas: 20n, gasLimit: 90_000, nonce: 1 }
  const call = Transaction.from({ ...fields, to: owner, data: '0x12345678' })
  const signer = createEvmSigner(transport, currency)
  const sign = () => signer.signTransaction(path, call.unsignedSerialized)
  await expect(sign()).rejects.toMatchObject({ name: 'BlindSigningDisabled' })

  bench.device.configure({ blindSigning: true })
  call.signature = await sign()
  expect(call.from).toBe(owner)
  bench.device.configure({ answers: { answer: 'refuse', after: 0 } })
  await expect(sign()).rejects.toMatchObject({ name: 'UserRefusedOnDevice' })
})
