import { z } from 'zod'
import { askService } from '#clear-signing/core/signing-services.ts'
import {
  getMessageChainId,
  getSchemaHash,
  getVerifyingContract,
  type TypedMessage,
} from '#clear-signing/core/typed-message.ts'
import { log } from '#core/log/log.ts'
import { serviceUrl } from '#core/network/service-address.ts'

const filtersSchema = z.object({
  contractName: z.object({ label: z.string().optional() }).optional(),
  fields: z.array(z.object({ path: z.string(), label: z.string() })),
})
/** What to show of a message, and under which names. */
export type DisplayFilters = z.infer<typeof filtersSchema>

/** The key holds chain id, contract in lower case and schema hash, joined by ":". */
export type FilterTable = Readonly<Record<string, DisplayFilters>>
export type FilterTables = { v1?: FilterTable; v2?: FilterTable }

/** What the crypto-assets service publishes for the contract, else what the tables hold. */
export async function getEIP712Filters(
  message: TypedMessage,
  version: keyof FilterTables,
  serviceAddress: string,
  tables: FilterTables = {},
): Promise<DisplayFilters | undefined> {
  const chainId = getMessageChainId(message) ?? 0
  const place = {
    contract: getVerifyingContract(message),
    schemaHash: getSchemaHash(message.types),
  }
  try {
    const params = {
      output: 'eip712_signatures',
      eip712_signatures_version: version,
      chain_id: String(chainId),
      contracts: place.contract,
    }
    const answer = await askService({
      url: serviceUrl(serviceAddress, '/v1'),
      path: ['dapps'],
      params,
    })
    const found = findPublished(answer, place)
    if (found) return found
  } catch (error) {
    // People can still read the plain fields.
    log('eip712', 'Fallback to static file', error)
  }
  const key = [chainId, place.contract, place.schemaHash].join(':')
  const table = tables[version]
  return table && Object.hasOwn(table, key) ? table[key] : undefined
}

function findPublished(
  answer: unknown,
  { contract, schemaHash }: { contract: string; schemaHash: string },
): DisplayFilters | undefined {
  const schema = z.object({
    eip712_signatures: z.object({ [contract]: z.object({ [schemaHash]: filtersSchema }) }),
  })
  const records = z.array(z.unknown()).parse(answer)
  const found = records.map(record => schema.safeParse(record).data).find(Boolean)
  return found?.eip712_signatures[contract]?.[schemaHash]
}
