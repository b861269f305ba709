import {
  type ClearSignContextType,
  isEthereumClearSignContextSuccess,
} from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { UnexpectedExchangeError } from '#device/commands/command-errors.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { createLogger } from '#device/kit/logger.ts'
import { provideContext } from '../commands/descriptors.ts'
import { needFromApp } from '../commands/ethereum-request.ts'
import { getChallengeRequest } from '../commands/requests.ts'

const logger = createLogger(['SignerEth', 'verifySafeAddress'])

const wanted: ClearSignContextType[] = ['ETHEREUM_SAFE', 'ETHEREUM_SIGNER']

/** The device shows a multi-signature account and who signs for it. */
export async function verifySafeAddress(
  { device, report }: Pick<ActionTools, 'device' | 'report'>,
  contextModule: ContextModule,
  safeContractAddress: string,
  chainId: number,
): Promise<void> {
  const challenge = await needFromApp(device, getChallengeRequest).catch(error => {
    throw new UnexpectedExchangeError('Failed to get challenge', error)
  })
  const deviceModelId = device.getDeviceModel().id
  const input = { safeContractAddress, chainId, deviceModelId, challenge }
  const contexts = await contextModule.getContexts(input, wanted)
  for (const context of contexts) if (context.type === 'ERROR') throw context.error

  const found = contexts.filter(isEthereumClearSignContextSuccess)
  const isComplete = wanted.every(type => found.some(context => context.type === type))
  if (found.length !== wanted.length || !isComplete) {
    const received = contexts.map(({ type }) => type)
    logger.error('[run] Invalid safe address contexts', { data: { received, expected: wanted } })
    throw new Error('Invalid safe address contexts')
  }
  report({ requiredUserInteraction: 'VerifyAddress' })
  for (const context of found) {
    const result = await provideContext(device, context)
    if ('error' in result) throw result.error
  }
}
