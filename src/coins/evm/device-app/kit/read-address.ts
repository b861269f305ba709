import {
  DYNAMIC_NETWORK_CONTEXT_TYPES,
  isEthereumClearSignContextSuccess,
} from '#clear-signing/core/clear-sign-context.ts'
import type { ContextModule } from '#clear-signing/core/context-module.ts'
import type { ActionTools } from '#device/device-actions/create-device-action.ts'
import { createLogger } from '#device/kit/logger.ts'
import { provideContext } from '../commands/descriptors.ts'
import { needFromApp } from '../commands/ethereum-request.ts'
import { type AddressOptions, type DeviceAddress, getAddressRequest } from '../commands/requests.ts'

const logger = createLogger(['SignerEth', 'readAddress'])

/** Beside an address that it shows, the device names the network. */
export async function readAddress(
  { device, report }: Pick<ActionTools, 'device' | 'report'>,
  contextModule: ContextModule,
  path: string,
  options: AddressOptions,
): Promise<DeviceAddress> {
  const { checkOnDevice, chainId } = options
  if (checkOnDevice && chainId !== undefined) {
    const input = { chainId, deviceModelId: device.getDeviceModel().id }
    const contexts = await contextModule.getContexts(input, DYNAMIC_NETWORK_CONTEXT_TYPES)
    // What the device does not take of them is not worth the address.
    for (const context of contexts.filter(isEthereumClearSignContextSuccess)) {
      const result = await provideContext(device, context)
      if ('data' in result) continue
      logger.warn('[run] Ignoring context provision error, continuing to getAddress', {
        data: { type: context.type, error: result.error },
      })
    }
  }
  report({ requiredUserInteraction: checkOnDevice ? 'VerifyAddress' : 'None' })
  return needFromApp(device, getAddressRequest(path, options))
}
