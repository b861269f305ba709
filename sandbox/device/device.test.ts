import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { verifyMessage, Wallet } from 'ethers'
import { beforeEach, describe, expect, it, vi } from 'vitest'
import { delay } from '#core/async/retry.ts'
import { apps as evmApps } from '../families/evm.ts'
import { createDevice, type SandboxDevice, UnpluggedError } from './device.ts'
import { refuseEverything } from './device-app.ts'
import { TEST_MNEMONIC } from './test-keys.ts'

const catalogue = [...evmApps, { name: 'Bitcoin', version: '2.1.0', open: refuseEverything }]
const openEthereum = `e0d8000008${bytesToHex(utf8ToBytes('Ethereum'))}`
const getAppAndVersion = 'b001000000'
const getEthereumConfiguration = 'e006000000'
const ethereumPath = '058000002c8000003c800000000000000000000000'

let device: SandboxDevice
const send = async (apdu: string) => bytesToHex(await device.exchange(hexToBytes(apdu)))
const openApp = async () => {
  const opening = send(openEthereum)
  await expect.poll(() => device.screen().question?.title).toBe('Open Ethereum')
  device.approve()
  return opening
}

beforeEach(() => {
  device = createDevice(catalogue)
  device.configure({ apps: ['Ethereum'] })
})

describe('the sandbox device', () => {
  it('answers nothing but its lock while it is locked', async () => {
    device.lock()
    expect(await send(getAppAndVersion)).toBe('5515')
    device.unlock()
    expect(await send(getAppAndVersion)).toMatch(/^01054f534d4152.*9000$/)
  })

  it('opens an installed app after a yes, and refuses an app that is not there', async () => {
    expect(await send(getEthereumConfiguration)).toBe('6d00')
    expect(await openApp()).toBe('9000')
    expect(device.screen().app).toBe('Ethereum')
    expect(await send(getEthereumConfiguration)).toMatch(/9000$/)
    await send('b0a7000000')
    expect(await send(`e0d8000007${bytesToHex(utf8ToBytes('Bitcoin'))}`)).toBe('6807')
  })

  it('signs a message that another library attributes to the address of the test phrase', async () => {
    await openApp()
    const message = 'Hello, '.repeat(40)
    const request = `${ethereumPath}${message.length.toString(16).padStart(8, '0')}${bytesToHex(utf8ToBytes(message))}`
    const first = request.slice(0, 300)
    const second = request.slice(300)
    const apdu = (p1: string, data: string) =>
      `e008${p1}00${(data.length / 2).toString(16).padStart(2, '0')}${data}`
    expect(await send(apdu('00', first))).toBe('9000')
    const signing = send(apdu('80', second))
    await expect.poll(() => device.screen().question?.lines).toEqual([message])
    device.approve()
    const reply = await signing
    const signature = `0x${reply.slice(2, 130)}${reply.slice(0, 2)}`
    expect(verifyMessage(message, signature)).toBe(Wallet.fromPhrase(TEST_MNEMONIC).address)
  })

  it('ends a question with a refusal, and everything else when it is unplugged', async () => {
    await openApp()
    const verify = `e002010015${ethereumPath}`
    const refused = send(verify)
    await expect.poll(() => device.screen().question?.title).toBe('Verify address')
    device.refuse()
    expect(await refused).toBe('6985')

    const cutShort = send(verify)
    const waiting = send(getAppAndVersion)
    await expect.poll(() => device.screen().question).not.toBeNull()
    device.unplug()
    await expect(cutShort).rejects.toThrow(UnpluggedError)
    await expect(waiting).rejects.toThrow(UnpluggedError)

    device.plug()
    expect(device.describe().connection).toBe(2)
    expect(device.screen().app).toBe('OSMAR')
    expect(await send(getAppAndVersion)).toMatch(/9000$/)
  })

  it('answers by itself, but not while somebody sits in front of it', async () => {
    device.configure({ answers: { answer: 'approve', after: 0 } })
    const leave = device.watch()
    const opening = send(openEthereum)
    await expect.poll(() => device.screen().shown.title).toBe('Open Ethereum')
    await delay(100)
    expect(device.screen().question).not.toBe(null)
    leave()
    expect(await opening).toBe('9000')
  })

  it('stays away when it is pulled out, also in the middle of a restart', () => {
    vi.useFakeTimers()
    device.restart()
    vi.advanceTimersByTime(100)
    device.unplug()
    vi.advanceTimersByTime(1000)
    expect(device.describe().plugged).toBe(false)
    device.plug()
    expect(device.describe().plugged).toBe(true)
    device.restart()
    vi.advanceTimersByTime(1000)
    expect(device.describe()).toMatchObject({ plugged: true, connection: 3 })
    vi.useRealTimers()
  })
})
