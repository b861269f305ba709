import { z } from 'zod'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import {
  ableDeviceModelSchema,
  defineContextLoader,
  filledHexSchema,
  hexSchema,
  type LoaderTools,
} from '../core/context-loader.ts'
import { failure } from '../core/signing-services.ts'
import { getProxyImplementation } from '../names/proxies.ts'
import { getCalldataDescriptors } from './calldata-source.ts'

// How the device comes to show a contract call in words. Each part is signed, and the device checks it.
// 1. `calldata-source.ts` asks for the descriptors of the contract and the function that is called.
// 2. The certificate of their signer goes first (`certificates/load-certificate.ts`).
// 3. The head (`ETHEREUM_TRANSACTION_INFO`) says what the call is for, and names all that follows.
// 4. The names of values (`ETHEREUM_ENUM`) come before the fields that use them.
// 5. Each field has its label and its place in the data. Where it shows a token, a name or another call,
//    `field-reference.ts` says what the signer must fetch for it, and the field loaders bring it.
// The places are those of the contracts' own encoding: https://docs.soliditylang.org/en/latest/abi-spec.html

const inputSchema = z.object({
  to: filledHexSchema,
  data: hexSchema,
  selector: filledHexSchema,
  chainId: z.number(),
  deviceModelId: ableDeviceModelSchema,
})
type Call = z.infer<typeof inputSchema>

/** What a contract call does, argument by argument. */
export function calldataLoader(tools: LoaderTools) {
  return defineContextLoader({
    name: 'CalldataContextLoader',
    types: [
      'ETHEREUM_PROXY_INFO',
      'ETHEREUM_TRANSACTION_INFO',
      'ETHEREUM_ENUM',
      'ETHEREUM_TRANSACTION_FIELD_DESCRIPTION',
    ],
    input: inputSchema,
    async load(call, logger) {
      const { to: address, selector, chainId, deviceModelId } = call
      const request = { address, selector, chainId, deviceModelId }
      const places = [
        () => getCalldataDescriptors(tools, 'dapps', request),
        () => getCalldataDescriptors(tools, 'tokens', request),
        () => describeBehindProxy(tools, call),
      ]
      for (const look of places) {
        try {
          return await look()
        } catch (error) {
          // Most calls are described in one place at most.
          logger.debug('no description', { data: { error } })
        }
      }
      throw failure('CalldataContextLoader: No calldata contexts found')
    },
  })
}

/** The first context tells only that a proxy was called: the signer proves it with a challenge. */
async function describeBehindProxy(
  tools: LoaderTools,
  { to, data, selector, chainId, deviceModelId }: Call,
): Promise<ClearSignContext[]> {
  const { implementationAddress } = await getProxyImplementation(tools, {
    chainId,
    proxyAddress: to,
    calldata: data,
    challenge: '',
  })
  const request = { address: implementationAddress, selector, chainId, deviceModelId }
  const contexts = await getCalldataDescriptors(tools, 'dapps', request)
  return [{ type: 'ETHEREUM_PROXY_INFO', payload: '0x' }, ...contexts]
}
