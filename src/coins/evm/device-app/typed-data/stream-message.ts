import type { ContextModule } from '#clear-signing/core/context-module.ts'
import { getMessageChainId, type TypedMessage } from '#clear-signing/core/typed-message.ts'
import { loadCertificateCommand } from '#device/commands/load-certificate.ts'
import type { DeviceSessionAccess } from '#device/kit/session-access.ts'
import { type EthereumContext, provideContext } from '../commands/descriptors.ts'
import { needFromApp } from '../commands/ethereum-request.ts'
import {
  activateFiltersRequest,
  defineStructRequest,
  sendValueRequest,
  showMessageRequest,
} from '../commands/typed-data-requests.ts'
import type { MessageInWords } from './describe-message.ts'
import { createFieldFilters } from './field-filters.ts'
import { completeTypes } from './message-hashes.ts'
import { readTypedValues } from './typed-values.ts'

/** Tells the device a message field by field, and how it shows each. */
export async function streamMessage(
  device: Pick<DeviceSessionAccess, 'sendCommand' | 'getDeviceModel'>,
  contextModule: ContextModule,
  message: TypedMessage,
  { filters, calls }: MessageInWords,
  surroundings: EthereumContext[],
): Promise<void> {
  const { messageInfo, proxy, certificate } = filters
  const types = completeTypes(message)
  // All is read before anything is sent: a message that cannot be told must not be begun.
  const domain = readTypedValues(types, 'EIP712Domain', message.domain)
  const content = readTypedValues(types, message.primaryType, message.message)
  const names = Object.keys(types).sort((one, other) => one.localeCompare(other))
  const definitions = names.map(name => defineStructRequest(types, name))

  const isProxyKnown = surroundings.some(({ type }) => type === 'ETHEREUM_PROXY_INFO')
  if (proxy && !isProxyKnown) await provideContext(device, proxy)
  if (certificate) await device.sendCommand(loadCertificateCommand(certificate))

  for (const definition of definitions) await needFromApp(device, definition)
  await needFromApp(device, activateFiltersRequest)
  for (const value of domain) await needFromApp(device, sendValueRequest(value))
  await needFromApp(device, showMessageRequest(messageInfo))

  const chainId = getMessageChainId(message)
  const fields = createFieldFilters(device, contextModule, chainId, { filters, calls })
  for (const value of content) {
    await fields.announce(value.path)
    await needFromApp(device, sendValueRequest(value))
    await fields.describeWholeCalls()
    if ('length' in value && value.length === 0) await fields.discardElements(value.path)
  }
}
