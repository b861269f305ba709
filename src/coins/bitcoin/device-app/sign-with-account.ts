import type { PsbtVersion2 } from '../bytes/psbt-version2.ts'
import type { PolicyTransportClient } from '../policy/policy-transport-client.ts'
import { createSingleSigPolicy } from '../policy/single-sig-policy.ts'
import { findOwnKey } from './key-records.ts'
import type { SigningCallbacks } from './payment-arguments.ts'
import type { SigningAccount } from './signing-account.ts'

/** In place of the proof that the device knows a policy: it needs none for ordinary accounts. */
export const UNREGISTERED = new Uint8Array(32)

/** Has the device sign the inputs of an account, and adds the signatures to the PSBT. */
export async function signWithAccount(
  device: PolicyTransportClient,
  psbt: PsbtVersion2,
  account: SigningAccount,
  callbacks: SigningCallbacks & { reportStep(): void },
): Promise<void> {
  const policy = createSingleSigPolicy(account.type.template, account, account.xpub)
  let isGranted = false
  const onProgress = () => {
    if (!isGranted) callbacks.onDeviceSignatureGranted?.()
    isGranted = true
    callbacks.reportStep()
  }
  callbacks.onDeviceSignatureRequested?.()
  const signatures = await device.signPsbt(psbt, policy, UNREGISTERED, onProgress)
  for (const [index, signature] of signatures) addSignature(psbt, index, signature, account)
}

function addSignature(
  psbt: PsbtVersion2,
  index: number,
  signature: Uint8Array,
  account: SigningAccount,
): void {
  const publicKey = findOwnKey(psbt.maps.inputs[index], 'inputs', account)
  if (!publicKey) throw new Error(`Missing pubkey derivation for input ${index}`)
  if (account.type.isTaproot) psbt.setInputTapKeySig(index, signature)
  else psbt.setInputPartialSig(index, publicKey, signature)
}
