import { secp256k1 } from '@noble/curves/secp256k1.js'
import { concatBytes } from '@noble/hashes/utils.js'
import { KeyRingApp } from '#packages/wallet-sync/key-ring-protocol/device-app-format.ts'
import { answerCommands } from '../answer-commands.ts'
import type { DeviceApp } from '../device-app.ts'
import { secp256k1Key } from '../test-keys.ts'
import { readLoginChallenge, writeSignedLogin } from './blocks.ts'
import { signBlocks } from './sign-blocks.ts'

const { privateKey } = secp256k1Key([0x80000010])
const publicKey = secp256k1.getPublicKey(privateKey)

/** Version, curve and kind of signature, then the key behind its length. */
const credential = concatBytes(Uint8Array.of(0, 33, 1, publicKey.length), publicKey)
const ATTESTATION = Uint8Array.of(1)

/** Holds the seed's side of the key ring through which the user's installations share their data. */
export const keyRingApp: DeviceApp = {
  name: 'Taliso Sync',
  version: '1.0.0',
  open: context =>
    answerCommands(KeyRingApp.CLA, {
      [KeyRingApp.getSeedId]: async ({ data }) => {
        const challenge = readLoginChallenge(data)
        await context.confirm('Log in to your key ring', [`At ${challenge.host}`])
        const signature = secp256k1.sign(writeSignedLogin(challenge), privateKey)
        return concatBytes(credential, signature, ATTESTATION)
      },
      [KeyRingApp.signBlock]: signBlocks(context, privateKey),
    }),
}
