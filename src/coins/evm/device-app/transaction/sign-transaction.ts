import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { isDescriptionRefused } from '#device/commands/description-refusal.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { provideRecipient } from '#device/signer-kit-address-book/provide-contact.ts'
import { readAppState } from '../commands/app-state.ts'
import { type DeviceSignature, needFromApp } from '../commands/ethereum-request.ts'
import {
  signTransactionRequest,
  startTransactionRequest,
  storeTransactionRequest,
} from '../commands/requests.ts'
import { type CallDescription, createDescriber, describeCall, findName } from './describe-call.ts'
import { provideSteps } from './provide-steps.ts'
import { reportSigning } from './report-signing.ts'
import { getPayee, type MappedTransaction } from './transaction-subset.ts'
import { explainUnseen } from './undescribed.ts'

export async function signTransaction(
  { device, report }: Pick<ActionTools, 'device' | 'report'>,
  contextModule: ContextModule,
  path: string,
  { subset, serializedTransaction, isLegacy }: MappedTransaction,
  domain?: string,
): Promise<DeviceSignature> {
  const { version: appVersion, from } = await readAppState(device, path)
  const describer = createDescriber(contextModule, device.getDeviceModel().id)
  const description = await describeCall(
    describer,
    { ...subset, from },
    serializedTransaction,
  ).catch((): CallDescription => nothingDescribed)

  await provideRecipient(device, {
    address: getPayee(subset),
    blockchainFamily: 'evm',
    chainId: subset.chainId,
  })
  if (domain) await provideSteps(device, [findName(describer, subset, { domain })])

  report({ requiredUserInteraction: 'SignTransaction' })
  let usedFallback = false
  const { surroundings, words, stepsForReaders, errorCount, isCutOff = false } = description
  const signPlain = async () => {
    // The app may know the call by itself, such as an allowance of a token.
    await provideSteps(device, [...surroundings, ...stepsForReaders])
    return needFromApp(device, signTransactionRequest(path, serializedTransaction))
  }
  const sign = async () => {
    if (!words) return signPlain()
    try {
      await needFromApp(device, storeTransactionRequest(path, serializedTransaction))
      await provideSteps(device, [...surroundings, ...words])
      return await needFromApp(device, startTransactionRequest)
    } catch (error) {
      if (!isDescriptionRefused(error)) throw error
      usedFallback = true
      return signPlain()
    }
  }
  const signature = await sign().catch(error => {
    throw explainUnseen(error, isCutOff)
  })

  const isPayment = subset.data === '0x'
  // Whom the user pays is nobody's business, nor is which multi-signature account they share.
  const isPrivate = isPayment || SAFE_CALLS.includes(subset.selector)
  // A name alone leaves open what a call does.
  const isReadable = stepsForReaders.some(({ type }) => type !== 'ETHEREUM_TRUSTED_NAME')
  void reportSigning(contextModule, device, {
    signingMethod: 'ETH_SIGN_TRANSACTION',
    chainId: subset.chainId,
    targetAddress: (!isPrivate && subset.to) || null,
    selector: subset.selector,
    isDescribed: isPayment || Boolean(words) || isReadable,
    usedFallback,
    clearSigningType: words ? 'descriptors' : 'plugins',
    errorCount,
    appVersion,
  })
  return { ...signature, v: 27 + getParity(signature.v, isLegacy) }
}

/** Made by an owner of a Safe: `execTransaction` and `approveHash`. */
const SAFE_CALLS = ['0x6a761202', '0xd4d9bdcd']

const nothingDescribed: CallDescription = {
  surroundings: [],
  stepsForReaders: [],
  errorCount: 1,
}

/**
 * Of the signature's point. A legacy transaction's `v` also holds the chain's id, and of that only
 * the lowest byte comes back.
 */
function getParity(v: number, isLegacy: boolean): number {
  return isLegacy ? (v + 1) & 1 : v % 27
}
