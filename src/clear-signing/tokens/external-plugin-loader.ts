import { type Abi, type AbiFunction, decodeAbiParameters, getAbiItem, type Hex, slice } from 'viem'
import { z } from 'zod'
import { isHexaString } from '#core/encoding/hex.ts'
import type { ClearSignContext } from '../core/clear-sign-context.ts'
import {
  type ContextLoader,
  defineContextLoader,
  filledHexSchema,
  type LoaderTools,
  toErrorContext,
} from '../core/context-loader.ts'
import { failure, failWith, readAnswer } from '../core/signing-services.ts'
import { routerLoader } from './router-loader.ts'
import { loadTokens } from './token-loaders.ts'

const inputSchema = z.object({
  to: filledHexSchema,
  data: filledHexSchema,
  selector: filledHexSchema,
  chainId: z.number(),
})
type Call = z.infer<typeof inputSchema>

/** For contracts that a plugin on the device can read: the plugin, and the tokens that it will show. */
export function externalPluginLoader(tools: LoaderTools) {
  /** Plugins whose calls name their tokens in a way of their own. */
  const ownLoaders: Record<string, ContextLoader> = { Uniswap: routerLoader(tools) }
  return defineContextLoader({
    name: 'ExternalPluginContextLoader',
    types: ['ETHEREUM_EXTERNAL_PLUGIN', 'ETHEREUM_TOKEN'],
    input: inputSchema,
    async load(call): Promise<ClearSignContext[]> {
      const plugin = await findPlugin(tools, call)
      if (!plugin) return []
      const context: ClearSignContext = {
        type: 'ETHEREUM_EXTERNAL_PLUGIN',
        payload: plugin.serializedData + plugin.signature,
      }
      const ownLoader = Object.hasOwn(ownLoaders, plugin.name) ? ownLoaders[plugin.name] : undefined
      if (ownLoader?.canHandle(call, ['ETHEREUM_TOKEN']))
        return [context, ...(await ownLoader.load(call))]

      let values: unknown
      try {
        values = decodeCall(plugin, call.data.toLowerCase() as Hex)
      } catch (error) {
        const text = 'ExternalPluginContextLoader: Unable to parse abi'
        return [toErrorContext(failure(text, error)), context]
      }
      const addresses = plugin.erc20OfInterest.map(path => readAddress(values, path))
      return [...(await loadTokens(tools, call.chainId, addresses)), context]
    },
  })
}

type Plugin = {
  name: string
  method: string
  /** Where in the arguments the tokens stand. */
  erc20OfInterest: string[]
  serializedData: string
  signature: string
  abi: Abi
}

const filled = z.string().min(1)
const detailsSchema = z.object({
  plugin: filled,
  method: filled,
  erc20OfInterest: z.array(z.string()),
})
const signedSchema = z.object({ signature: filled, serialized_data: filled })

/** Nothing for a contract without a plugin, and for one that is described in part only. */
async function findPlugin(
  { config, ask }: LoaderTools,
  { to, selector: givenSelector, chainId }: Call,
): Promise<Plugin | undefined> {
  const refusal = 'HttpExternalPluginDataSource: Error fetching dapp infos'
  const answer = await ask({
    url: config.cal.url,
    path: ['dapps'],
    params: { output: 'b2c,b2c_signatures,abis', chain_id: chainId, contracts: to },
  }).catch(failWith(refusal))
  const [record] = readAnswer(answer, z.array(z.unknown()), { invalid: refusal })
  const [address, selector] = [to.toLowerCase(), givenSelector.toLowerCase()]
  const schema = z.object({
    b2c: z.object({
      contracts: z.array(z.object({ address: z.string(), selectors: z.unknown().optional() })),
    }),
    b2c_signatures: z.object({ [address]: z.object({ [selector]: signedSchema }) }),
    abis: z.object({ [address]: z.array(z.unknown()) }),
  })
  const dapp = schema.safeParse(record).data
  const contract = dapp?.b2c.contracts.find(contract => contract.address === address)
  const selectors = z.object({ [selector]: detailsSchema }).safeParse(contract?.selectors)
  const details = selectors.data?.[selector]
  const signed = dapp?.b2c_signatures[address]?.[selector]
  if (!details || !signed) return undefined
  const { plugin: name, ...method } = details
  const { signature, serialized_data: serializedData } = signed
  return { name, ...method, signature, serializedData, abi: dapp?.abis[address] as Abi }
}

/** The arguments by name. Those without one get a name that is no number, and so keep their place. */
function decodeCall({ abi, method }: Plugin, data: Hex): unknown {
  const methods = abi.filter(item => item.type === 'function' && item.name === method)
  const called = getAbiItem({ abi: methods, name: slice(data, 0, 4) }) as AbiFunction | undefined
  if (!called) throw new Error(`${method} has another selector`)
  const values = decodeAbiParameters(called.inputs, `0x${data.slice(10)}`)
  return Object.fromEntries(
    called.inputs.map(({ name }, index) => [name || `unnamed${index}`, values[index]]),
  )
}

/** Walks a path such as "1.-1": the last item of the second argument. */
function readAddress(values: unknown, path: string): string {
  const address = path.split('.').reduce(selectMember, values)
  if (!isHexaString(address)) throw failure('ExternalPluginContextLoader: Unable to get address')
  return address
}

function selectMember(value: unknown, step: string): unknown {
  if (!(value instanceof Object)) return undefined
  if (!Array.isArray(value) && Object.hasOwn(value, step))
    return (value as Record<string, unknown>)[step]
  const members = Object.values(value)
  return step === '-1' ? members.at(-1) : members[Number(step)]
}
