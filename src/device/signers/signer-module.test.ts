import { bytesToHex } from '@noble/hashes/utils.js'
import { from, lastValueFrom } from 'rxjs'
import { afterEach, beforeEach, expect, test, vi } from 'vitest'
import { getCryptoCurrencyById } from '#core/currencies/crypto-currencies.ts'
import { defineError } from '#core/errors/typed-error.ts'
import { readSignature } from '../commands/app-replies.ts'
import { plugInScriptedDevice } from '../connect-app/plug-in-scripted-device.ts'
import { withDevice } from '../device-access/with-device.ts'
import { createAppClient } from '../device-actions/app-signer.ts'
import type { ScriptedDevice } from '../transports/scripted-device.ts'
import { createPlainSigner } from './plain-signer.ts'
import { createSignerContext } from './signer-context.ts'
import { createSignerModule } from './signer-module.ts'

let replies: Record<string, string>
let device: ScriptedDevice

beforeEach(() => {
  vi.useFakeTimers()
  replies = {}
  device = plugInScriptedDevice(apdu => replies[apdu] ?? '9000')
})
afterEach(() => {
  vi.useRealTimers()
})

const currency = getCryptoCurrencyById('tezos')
const request = { path: '1', currency, derivationMode: 'tezosSecp256k1', verify: true }

test('a signer learns the derivation mode, by which some apps choose the curve', async () => {
  const getAddress = vi.fn(async () => ({ address: 'tz2', publicKey: '' }))
  const module = createSignerModule(() => ({ getAddress, signTransaction: async () => '' }))
  await module.getAddress('', request)
  await lastValueFrom(withDevice('')(transport => from(module.resolver(transport, request))))
  const asked = ['1', { verify: true, derivationMode: 'tezosSecp256k1' }]
  expect(getAddress.mock.calls).toEqual([asked, asked])
})

test('what an app answers instead of a signature has a name or a text', async () => {
  const ExpertModeRequired = defineError('ExpertModeRequired')
  const context = createSignerContext(transport =>
    createAppClient(transport, { cla: 0x55, errors: { '6984': ExpertModeRequired } }),
  )
  const ask = (reply: string) => {
    replies = { '5502000000': reply }
    return context('', app => app.ask([{ ins: 1 }, { ins: 2 }], readSignature))
  }
  expect(bytesToHex(await ask('abcd9000'))).toBe('abcd')
  await expect(ask('6986')).rejects.toMatchObject({ name: 'UserRefusedOnDevice' })
  await expect(ask('6984')).rejects.toMatchObject({ name: 'ExpertModeRequired' })
  await expect(ask(`${bytesToHex(new TextEncoder().encode('No gas'))}6a80`)).rejects.toThrow(
    'The device answered 0x6a80: No gas',
  )
  await expect(ask('00016a80')).rejects.toThrow(/0x6a80$/)
  await expect(ask('9000')).rejects.toThrow('No signature returned')
})

test('a plain signer refuses an empty transaction, and an address of another key', async () => {
  const signer = createPlainSigner({ addressOf: publicKey => `r${publicKey}` })
  const sign = signer.context('', ({ signTransaction }) => signTransaction('1', ''))
  await expect(sign).rejects.toThrow('Cannot sign an empty transaction')
  expect(device.received).toEqual([])

  const readAddress = (text: string) => {
    replies = { e0020100050100000001: `01ab03${text}9000` }
    return signer.getAddress('', request)
  }
  expect(await readAddress('726162')).toEqual({ path: '1', address: 'rab', publicKey: 'ab' })
  await expect(readAddress('726163')).rejects.toThrow("rac is not the address of the app's key")
})
