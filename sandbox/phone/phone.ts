import { Permissions } from '#packages/wallet-sync/key-ring-protocol/wire-format.ts'
import { createTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/create-trustchain-sdk.ts'
import { createMemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { joinRoom } from './guest-session.ts'

const WALLET_APPLICATION = 16

/**
 * The wallet on a phone, as far as it takes part in a key ring. It scans the QR code that a desktop
 * wallet shows; `apiBaseUrl` is that of the trustchain service.
 */
export function createPhone(apiBaseUrl: string, name = 'Phone') {
  const credentials = createMemberCredentials()
  const context = { applicationId: WALLET_APPLICATION, name, apiBaseUrl }
  const sdk = createTrustchainSDK(false, context, () => {
    throw new Error('No device is connected to the phone')
  })
  let trustchain: Trustchain | undefined

  return {
    credentials,
    sdk,

    /**
     * Joins the wallet's key ring, or brings the wallet into the phone's when it is in one already.
     * `readPin` gives what the user types.
     */
    async pair(qrCode: string, readPin: () => string | Promise<string>): Promise<Trustchain> {
      const session = await joinRoom(apiBaseUrl, qrCode)
      try {
        session.say('HandshakePin', { pin: await readPin() })
        await session.hear('HandshakeDone')
        if (trustchain) {
          session.say('TrustchainRequestCredential')
          const member = await session.hear('TrustchainShareCredential')
          const { id, name } = member as { id: string; name: string }
          const permissions = Permissions.OWNER
          await sdk.addMember(trustchain, credentials, { id, name, permissions })
          session.say('TrustchainAddedMember', { trustchain })
        } else {
          session.say('TrustchainShareCredential', { id: credentials.pubkey, name })
          const added = await session.hear('TrustchainAddedMember')
          // The key comes from the signed blocks, whatever the message says.
          const announced = (added as { trustchain: Trustchain }).trustchain
          trustchain = await sdk.restoreTrustchain(announced, credentials)
        }
        return trustchain
      } finally {
        session.leave()
      }
    },
  }
}
