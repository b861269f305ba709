import { isEthereumClearSignContextSuccess } from '#clear-signing/core/clear-sign-context.ts'
import { toErrorContext } from '#clear-signing/core/context-loader.ts'
import type { CommandSender } from '#device/commands/command.ts'
import { provideContext } from '../commands/descriptors.ts'
import { needFromApp } from '../commands/ethereum-request.ts'
import { getChallengeRequest } from '../commands/requests.ts'
import type { DescriptionStep } from './describe-call.ts'

/** Without one of these the device would show a call in part only. */
const needed = ['ETHEREUM_TRANSACTION_INFO', 'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION']

/** Tells the device all that was found. What only makes it nicer to read may fail. */
export async function provideSteps(device: CommandSender, steps: DescriptionStep[]): Promise<void> {
  const getChallenge = () => needFromApp(device, getChallengeRequest)
  for (const { type, load } of steps) {
    const context = await load(getChallenge).catch(toErrorContext)
    if (!isEthereumClearSignContextSuccess(context)) continue
    const result = await provideContext(device, context)
    if ('error' in result && needed.includes(type)) {
      // Not the device's own error: its status for a missing certificate can mean the user's refusal.
      throw new Error('The device does not take the description', { cause: result.error })
    }
  }
}
