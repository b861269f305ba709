import { expect, test } from 'vitest'
import { plugInScriptedDevice } from '#device/connect-app/plug-in-scripted-device.ts'
import { tezosSigner } from './signer.ts'

test.each([
  ['00', false],
  ['01', true],
])('an app with the flag %s signs blocks: %s', async (flag, bakingApp) => {
  plugInScriptedDevice(apdu => (apdu === '8000000000' ? `${flag}0300169000` : '6d00'))
  const version = await tezosSigner.context('', signer => signer.getVersion())
  expect(version).toEqual({ version: '3.0.22', bakingApp })
})

const r = 'f1'.repeat(32)
const s = '5a'.repeat(31)
const write = (...numbers: string[]) => {
  const toByte = (digits: string) => (digits.length / 2).toString(16).padStart(2, '0')
  const parts = numbers.map(digits => `02${toByte(digits)}${digits}`).join('')
  return `30${toByte(parts)}${parts}`
}

function sign(signature: string) {
  const device = plugInScriptedDevice(apdu =>
    apdu.startsWith('800481') ? `${signature}9000` : '9000',
  )
  const path = "44'/1729'/0'/0'"
  const signing = tezosSigner.context('', signer => signer.signTransaction(`m/${path}`, '03aa'))
  return signing.finally(() => {
    expect(device.received).toContain('8004000011048000002c800006c18000000080000000')
  })
}

test.each([
  ['as the chain takes it', `${r}00${s}`],
  ['as certificates have it', write(`00${r}`, s)],
  ['with a mark for the key', write(`00${r}`, s).replace('30', '31')],
  ['without the zero that tells a number from one below 0', write(r, s)],
  ['with a zero too many', write(r, `00${s}`)],
])('a signature %s is good', async (_what, signature) => {
  expect(await sign(signature)).toBe(`${r}00${s}`)
})

test.each([
  ['cut off', write(`00${r}`, s).slice(0, -2)],
  ['too long', `${write(`00${r}`, s)}00`],
  ['without a number', write(r, '')],
  ['with too large a number', write(`01${r}`, s)],
  ['of another form', write(r, s).replace('02', '03')],
])('a signature %s is refused', async (_what, signature) => {
  await expect(sign(signature)).rejects.toThrow('invalid signature')
})
