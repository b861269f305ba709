import type { PsbtVersion2 } from '../../psbt/psbt-version2.ts'
import type { SigningCallbacks } from '../payment-arguments.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import { createSingleSigPolicy } from '../policy/single-sig-policy.ts'
import type { OwnKeys } from './find-own-keys.ts'
import type { SigningAccount } from './signing-account.ts'

/** In place of the proof that the device knows a policy: it needs none for ordinary accounts. */
export const UNREGISTERED = new Uint8Array(32)

type Request = SigningCallbacks & {
  account: SigningAccount
  /** Of the inputs that the account has to sign. */
  keys: OwnKeys
  reportStep(): void
}

/** Has the device sign the inputs of an account, and adds the signatures to the PSBT. */
export async function signWithAccount(
  device: PolicyTransportClient,
  psbt: PsbtVersion2,
  { account, keys, reportStep, ...callbacks }: Request,
): Promise<void> {
  const { type, xpub } = account
  const policy = createSingleSigPolicy(type.template, account, xpub)
  let isGranted = false
  const onProgress = () => {
    if (!isGranted) callbacks.onDeviceSignatureGranted?.()
    isGranted = true
    reportStep()
  }
  callbacks.onDeviceSignatureRequested?.()
  const signatures = await device.signPsbt(psbt, policy, UNREGISTERED, onProgress)
  for (const [index, signature] of signatures) {
    const key = keys.get(index)
    if (!key) throw new Error(`Missing pubkey derivation for input ${index}`)
    if (type.isTaproot) psbt.setInputTapKeySig(index, signature)
    else psbt.setInputPartialSig(index, key.publicKey, signature)
  }
}
