import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { explainUnseen } from '#clear-signing/core/undescribed.ts'
import { isDescriptionRefused } from '#device/commands/description-refusal.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { createLogger } from '#device/kit/logger.ts'
import { BLIND_SIGNING_OFF } from '../commands/app-codes.ts'
import { provideSolanaContext } from '../commands/descriptors.ts'
import {
  finishDescriptionRequest,
  getAppConfigurationRequest,
  previewRequest,
  showDescriptionRequest,
  signShownRequest,
  signTransactionRequest,
  type UserInputType,
} from '../commands/requests.ts'
import { askSolanaApp, needFromApp } from '../commands/solana-request.ts'
import { findBasicFlowRule } from '../context/basic-flow.ts'
import { describeInstructions, type InstructionsInWords } from '../context/describe-instructions.ts'
import { noFacts } from '../context/needed-facts.ts'
import { type BasicHints, provideBasicContexts } from '../context/provide-basic.ts'
import { provideFacts, type SolanaDevice } from '../context/provide-facts.ts'
import { readTokenPayment } from '../context/token-payment.ts'
import { provideTransactionCheck } from '../context/transaction-check.ts'
import { readMessage, type SolanaMessage } from '../formats/read-message.ts'
import { detectMessage } from '../formats/signing-input.ts'
import { reportSigning } from './report-signing.ts'

export type TransactionOptions = Pick<BasicHints, 'tokenInternalId' | 'templateId'> & {
  userInputType?: UserInputType
}

/** What a signer can do without: the check for threats, the words of programs' descriptors, the report. */
export type SigningFeature = 'transactionCheck' | 'descriptors' | 'report'

const logger = createLogger(['SignerSolana', 'signTransaction'])

/**
 * Signs what it is given, a message or a whole transaction, and never another blockhash. The device
 * app shows well-known payments by itself, with the names it is told, and everything else in the
 * words of the programs' descriptors. What nobody describes is signed blind, if the user allows it.
 */
export async function signTransaction(
  { device, report }: Pick<ActionTools, 'device' | 'report'>,
  contextModule: ContextModule,
  path: string,
  given: Uint8Array,
  {
    userInputType,
    disabledFeatures = [],
    ...hints
  }: TransactionOptions & { disabledFeatures?: readonly SigningFeature[] },
): Promise<Uint8Array> {
  const isOn = (feature: SigningFeature) => !disabledFeatures.includes(feature)
  const input = detectMessage(given)
  const { messageBytes } = input
  const config = await needFromApp(device, getAppConfigurationRequest)
  const message = readMessage(messageBytes)
  const isAble = message && device.getDeviceModel().id !== 'pelloA'
  if (isAble && isOn('transactionCheck')) {
    await provideTransactionCheck(device, contextModule, path, input, config)
  }

  const ruleId = isAble && (await findBasicFlowRule(contextModule, message))
  const description =
    isAble && !ruleId && isOn('descriptors')
      ? await describeInstructions(contextModule, device.getDeviceModel().id, message)
      : nothingDescribed
  const isDescribed = description.instructionInfos.length > 0
  report({ requiredUserInteraction: 'SignTransaction' })

  const signInWords = async () => {
    // What else is in the transaction the app may know by itself. If not, it refuses.
    if (!isDescribed || description.hasStaleDescriptor) return undefined
    try {
      await showDescribed(device, contextModule, path, messageBytes, description)
      return await needFromApp(device, signShownRequest(path, messageBytes, userInputType))
    } catch (error) {
      if (!isDescriptionRefused(error)) throw error
      logger.warn('The device does not show the transaction in words', { data: { error } })
      return undefined
    }
  }
  const signPlain = async () => {
    if (isAble) {
      await provideNames(device, contextModule, message, { ...hints, isOwnerNeeded: !!ruleId })
    }
    try {
      return await needFromApp(device, signTransactionRequest(path, messageBytes, userInputType))
    } catch (error) {
      throw explainUnseen(error, description.isCutOff, BLIND_SIGNING_OFF)
    }
  }
  const inWords = await signInWords()
  const signature = inWords ?? (await signPlain())
  if (isOn('report')) {
    void reportSigning(contextModule, device, message, {
      isBlindSign: !ruleId && !inWords,
      unrecognizedPrograms: description.unrecognizedProgramIds,
      hasStaleDescriptor: isDescribed && !inWords,
      signerAppVersion: config.version,
    })
  }
  return signature
}

const nothingDescribed: InstructionsInWords = {
  enumVariants: [],
  instructionInfos: [],
  facts: noFacts(),
  unrecognizedProgramIds: [],
  hasStaleDescriptor: false,
  isCutOff: false,
}

async function showDescribed(
  device: SolanaDevice,
  contextModule: ContextModule,
  path: string,
  message: Uint8Array,
  { enumVariants, facts, instructionInfos }: InstructionsInWords,
): Promise<void> {
  const provideAll = async (contexts: InstructionsInWords['instructionInfos']) => {
    for (const context of contexts) {
      const result = await provideSolanaContext(device, context, [])
      if ('error' in result) {
        // Not the device's own error: its status for a missing certificate can mean the user's refusal.
        throw new Error('The device does not take the description', { cause: result.error })
      }
    }
  }
  const preview = await askSolanaApp(device, previewRequest(path, message))
  if ('error' in preview) {
    const text = '[streamGenericPreview] device rejected SIGN MESSAGE GENERIC PREVIEW'
    logger.error(text, { data: preview })
    throw preview.error
  }
  await provideAll(enumVariants)
  await provideFacts(device, contextModule, facts)
  await provideAll(instructionInfos)
  await needFromApp(device, finishDescriptionRequest)
  await needFromApp(device, showDescriptionRequest)
}

/** Only payments of tokens and prepared swaps name what the app cannot know. */
async function provideNames(
  device: SolanaDevice,
  contextModule: ContextModule,
  message: SolanaMessage,
  hints: BasicHints,
): Promise<void> {
  const payment = readTokenPayment(message)
  if (payment || hints.templateId) {
    await provideBasicContexts(device, contextModule, { ...payment, ...hints }, message)
  }
}
