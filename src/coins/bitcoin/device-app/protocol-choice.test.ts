import { hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { expect, test } from 'vitest'
import { TransportStatusError } from '#core/errors/transport-status.ts'
import type { DeviceTransport } from '#core/model/device-access.ts'
import { speaksPolicies } from './protocol-choice.ts'

/** A device with an app open that answers only for its name, and in one protocol. */
function openApp(name: string, version: string, policyStatus: number): DeviceTransport {
  const texts = [name, version].flatMap(text => [text.length, ...utf8ToBytes(text)])
  return {
    async send(deviceClass) {
      if (deviceClass === 0xb0) return Uint8Array.of(1, ...texts, 1, 0, 0x90, 0x00)
      if (policyStatus !== 0x9000) throw new TransportStatusError(policyStatus)
      return hexToBytes('73c5da0a9000')
    },
  } as Partial<DeviceTransport> as DeviceTransport
}

test.each([
  ['Bitcoin Test', '2.1.0', true],
  ['Bitcoin Recovery', '1.0.0', true],
  ['Bitcoin Legacy', '2.4.0', false],
])('the app %s %s speaks of policies: %s', async (name, version, expected) => {
  expect(await speaksPolicies(openApp(name, version, 0x9000))).toBe(expected)
})

test('the app for exchanges is asked what it speaks', async () => {
  const open = (status: number) => openApp('Exchange', '3.0.0', status)
  expect(await speaksPolicies(open(0x9000))).toBe(true)
  expect(await speaksPolicies(open(0x6e00))).toBe(false)
  await expect(speaksPolicies(open(0x6f00))).rejects.toThrow('0x6f00')
})
