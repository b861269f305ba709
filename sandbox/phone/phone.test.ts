import { lastValueFrom } from 'rxjs'
import { afterAll, beforeAll, expect, it, onTestFinished, vi } from 'vitest'
import { resolveAppRequest } from '#device/connect-app/app-request.ts'
import { connectAppWithDmk } from '#device/connect-app/connect-app.ts'
import { type SandboxWithKit, startSandboxWithKit } from '#device/connect-app/sandbox-with-kit.ts'
import { withDevice } from '#device/device-access/with-device.ts'
import { hostPairing } from '#packages/wallet-sync/key-ring-sdk/pairing/host-pairing.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { joinRoom } from './guest-session.ts'
import { createPhone } from './phone.ts'

let sandbox: SandboxWithKit
let apiBaseUrl: string
beforeAll(async () => {
  sandbox = await startSandboxWithKit()
  apiBaseUrl = sandbox.settings.TRUSTCHAIN_API_PROD ?? ''
  sandbox.device.configure({ answers: { answer: 'approve', after: 0 } })
  const request = resolveAppRequest({ appName: 'Taliso Sync' })
  await lastValueFrom(connectAppWithDmk()({ deviceId: '', request }))
})
afterAll(() => sandbox.stop())

function install(name: string) {
  const sdk = createTrustchainSDK(false, { applicationId: 16, name, apiBaseUrl }, withDevice)
  const credentials = createMemberCredentials()
  const join = async () => (await sdk.getOrCreateTrustchain('', credentials)).trustchain

  /** Shows a QR code; `shown` has what the user sees of it, as soon as it is there. */
  function pair(trustchain: Trustchain | null) {
    const onQRCode = vi.fn<(url: string) => void>()
    const onPin = vi.fn<(pin: string) => void>()
    const paired = hostPairing({
      apiBaseUrl,
      trustchain,
      onQRCode,
      onPin,
      memberCredentials: credentials,
      memberName: name,
      addMember: async member => {
        if (!trustchain) throw new Error('no key ring to add to')
        await sdk.addMember(trustchain, credentials, member)
        return trustchain
      },
      restoreTrustchain: joined => sdk.restoreTrustchain(joined, credentials),
    })
    paired.catch(() => {}) // looked at later
    const read = (shown: typeof onPin) =>
      vi.waitFor(() => shown.mock.lastCall?.[0] ?? expect.fail('nothing shown'))
    return { paired, onPin, readQRCode: () => read(onQRCode), readPin: () => read(onPin) }
  }
  return { sdk, credentials, join, pair }
}

it('joins the key ring of a wallet, and brings another wallet in', async () => {
  const [first, second] = [install('First'), install('Second')]
  const trustchain = await first.join()
  const phone = createPhone(apiBaseUrl, 'My phone')

  const withFirst = first.pair(trustchain)
  const joined = await phone.pair(await withFirst.readQRCode(), withFirst.readPin)
  expect(joined.walletSyncEncryptionKey).toBe(trustchain.walletSyncEncryptionKey)
  expect(await withFirst.paired).toBe(trustchain)

  const withSecond = second.pair(null)
  await phone.pair(await withSecond.readQRCode(), withSecond.readPin)
  const seconds = await withSecond.paired
  expect(seconds.walletSyncEncryptionKey).toBe(trustchain.walletSyncEncryptionKey)
  const members = await second.sdk.getMembers(seconds, second.credentials)
  expect(members.map(({ name }) => name)).toEqual(['First', 'My phone', 'Second'])

  const withBoth = first.pair(trustchain)
  await expect(phone.pair(await withBoth.readQRCode(), withBoth.readPin)).rejects.toThrow(
    'UNEXPECTED_REQUEST_CREDENTIAL',
  )
  await expect(withBoth.paired).rejects.toMatchObject({ name: 'TrustchainAlreadyInitialized' })
})

it('ends after one wrong PIN', async () => {
  const wallet = install('Wallet')
  const { paired, readQRCode, readPin } = wallet.pair(await wallet.join())
  const qrCode = await readQRCode()
  const guess = async () => String((Number(await readPin()) + 1) % 1e6).padStart(6, '0')
  await expect(createPhone(apiBaseUrl).pair(qrCode, guess)).rejects.toThrow(
    'HANDSHAKE_COMPLETION_FAILED',
  )
  await expect(paired).rejects.toMatchObject({ name: 'InvalidDigitsError' })
})

it('waits neither for a silent relay nor for a guest who is gone', async () => {
  const wallet = install('Wallet')
  const trustchain = await wallet.join()
  const { paired, readQRCode, readPin } = wallet.pair(trustchain)
  const session = await joinRoom(apiBaseUrl, await readQRCode())
  const pin = await readPin()
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
  onTestFinished(() => void vi.useRealTimers())
  session.say('HandshakePin', { pin })
  await session.hear('HandshakeDone')
  session.leave()
  await vi.advanceTimersByTimeAsync(2 * 60_000)
  await expect(paired).rejects.toMatchObject({ name: 'QRCodeWSClosed' })

  const { WebSocket } = globalThis
  onTestFinished(() => void vi.stubGlobal('WebSocket', WebSocket))
  vi.stubGlobal(
    'WebSocket',
    class {
      close() {}
    },
  )
  const unheard = wallet.pair(trustchain).paired
  await vi.advanceTimersByTimeAsync(10_000)
  await expect(unheard).rejects.toMatchObject({ name: 'NetworkDown' })
})

it('tells nothing to a guest who skips the PIN', async () => {
  const wallet = install('Wallet')
  const { paired, readQRCode } = wallet.pair(await wallet.join())
  const session = await joinRoom(apiBaseUrl, await readQRCode())
  const { pubkey: id } = createMemberCredentials()
  session.say('TrustchainShareCredential', { id, name: 'Thief' })
  await expect(session.hear('TrustchainAddedMember')).rejects.toThrow('The wallet has left')
  await expect(paired).rejects.toThrow('sessionEncryptionKey not set')
})

it('listens to the first guest only', async () => {
  const wallet = install('Wallet')
  const trustchain = await wallet.join()
  const { paired, onPin, readQRCode, readPin } = wallet.pair(trustchain)
  const qrCode = await readQRCode()
  const [phone, stranger] = [createPhone(apiBaseUrl, 'Phone'), createPhone(apiBaseUrl, 'Stranger')]
  let strangersPairing: Promise<unknown> | undefined
  await phone.pair(qrCode, async () => {
    const pin = await readPin()
    // He sees the screen and types faster.
    await new Promise<void>(typed => {
      strangersPairing = stranger.pair(qrCode, () => {
        typed()
        return pin
      })
      strangersPairing.catch(() => {})
    })
    await new Promise(resolve => setTimeout(resolve, 200)) // until the wallet has heard him
    return pin
  })
  expect(await paired).toBe(trustchain)
  // All that he hears is said to the other guest.
  await expect(strangersPairing).rejects.toThrow('unable to authenticate')
  expect(onPin).toHaveBeenCalledOnce()
  const members = await wallet.sdk.getMembers(trustchain, wallet.credentials)
  expect(members.map(({ name }) => name)).not.toContain('Stranger')
})
