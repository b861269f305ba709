import { SOLANA_MAINNET_CHECK_CHAIN } from '#clear-signing/checks/transaction-checks.ts'
import { isSolanaContextSuccess } from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { getEnv } from '#core/env/env.ts'
import { createLogger } from '#device/kit/logger.ts'
import { provideSolanaContext } from '../commands/descriptors.ts'
import {
  getChallengeRequest,
  getPubKeyRequest,
  type SolanaAppConfiguration,
  transactionCheckOptInRequest,
} from '../commands/requests.ts'
import { askSolanaApp } from '../commands/solana-request.ts'
import { type SigningInput, wrapMessageAsTransaction } from '../formats/signing-input.ts'
import type { SolanaDevice } from './provide-facts.ts'

const logger = createLogger(['SignerSolana', 'provideTransactionCheck'])

/** With the user's consent a service looks for threats. Whatever fails here, signing goes on. */
export async function provideTransactionCheck(
  device: SolanaDevice,
  contextModule: ContextModule,
  path: string,
  input: SigningInput,
  { transactionChecksEnabled, transactionChecksOptIn }: SolanaAppConfiguration,
): Promise<void> {
  if (!getEnv('TRANSACTION_CHECK_URL')) return
  try {
    // Whoever said no is not asked again.
    if (!transactionChecksEnabled && transactionChecksOptIn) return
    const optIn = transactionChecksEnabled
      ? { data: true }
      : await askSolanaApp(device, transactionCheckOptInRequest)
    if ('error' in optIn || !optIn.data) return

    const key = await askSolanaApp(device, getPubKeyRequest(path))
    if ('error' in key) {
      const text = '[run] could not get public key; skipping transaction-check'
      return logger.warn(text, { data: key })
    }
    const challenge = await askSolanaApp(device, getChallengeRequest)
    if ('error' in challenge) {
      const text = '[run] GET CHALLENGE failed; skipping transaction-check'
      return logger.warn(text, { data: challenge })
    }
    const transactionCheck = {
      from: key.data,
      transactionBytes: wrapMessageAsTransaction(input),
      chain: SOLANA_MAINNET_CHECK_CHAIN,
    }
    const deviceModelId = device.getDeviceModel().id
    const contexts = await contextModule.getContexts(
      { transactionCheck, challenge: challenge.data, deviceModelId },
      ['SOLANA_TRANSACTION_CHECK'],
    )
    for (const context of contexts.filter(isSolanaContextSuccess)) {
      const result = await provideSolanaContext(device, context, [])
      if ('error' in result) {
        const text = '[run] device rejected transaction-check; continuing without it'
        logger.warn(text, { data: result })
      }
    }
  } catch (error) {
    logger.warn('The transaction is signed without a check', { data: { error } })
  }
}
