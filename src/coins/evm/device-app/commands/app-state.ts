import { getEnv } from '#core/env/env.ts'
import type { CommandSender } from '#device/commands/command.ts'
import { askEthereumApp, needFromApp } from './ethereum-request.ts'
import { getAddressRequest, getAppConfigRequest, web3CheckOptInRequest } from './requests.ts'

/** `from` is known only when a service may look for threats in what is signed. */
export async function readAppState(
  device: CommandSender,
  path: string,
): Promise<{ version: string; from?: string }> {
  const config = await needFromApp(device, getAppConfigRequest)
  const { version } = config
  if (!getEnv('TRANSACTION_CHECK_URL')) return { version }

  const canBeAsked = !config.web3ChecksEnabled && !config.web3ChecksOptIn
  const answer = canBeAsked && (await askEthereumApp(device, web3CheckOptInRequest))
  const isChecked = config.web3ChecksEnabled || (answer && 'data' in answer && answer.data)
  if (!isChecked) return { version }
  const { address } = await needFromApp(device, getAddressRequest(path))
  return { version, from: address }
}
