import { type TypedMessage, typedMessageSchema } from '#clear-signing/core/typed-message.ts'
import { getEnv } from '#core/env/env.ts'
import { type DisplayFilters, type FilterTables, getEIP712Filters } from './eip712-filters.ts'
import { completeTypes, hashTypedMessage } from './message-hashes.ts'

export type DisplayField = { label: string; value: string }

/** What the sign screen shows of a message; null for one that is no typed data. */
export async function getEip712DisplayFields(request: {
  standard: string
  message: unknown
}): Promise<DisplayField[] | null> {
  return request.standard === 'EIP712' ? computeEIP712DisplayFields(request.message) : null
}

export async function computeEIP712DisplayFields(
  value: unknown,
  serviceAddress: string = getEnv('CAL_SERVICE_URL'),
  tables?: FilterTables,
): Promise<DisplayField[] | null> {
  const message = readTypedMessage(value)
  if (!message) return null
  const filters = await getEIP712Filters(message, 'v2', serviceAddress, tables)
  return filters ? listFiltered(message, filters) : listDomain(message)
}

export function readTypedMessage(value: unknown): TypedMessage | undefined {
  const { data } = typedMessageSchema.safeParse(value)
  const isWhole =
    data?.message instanceof Object && data.domain instanceof Object && !!data.primaryType
  return isWhole ? data : undefined
}

const DOMAIN_FIELDS = ['name', 'version', 'chainId', 'verifyingContract', 'salt'] as const

/** Nobody has described the message: the device shows little more than its hash. */
function listDomain(message: TypedMessage): DisplayField[] {
  const { domain } = message
  const { EIP712Domain = [] } = completeTypes(message)
  const shown = DOMAIN_FIELDS.filter(
    name => EIP712Domain.some(field => field.name === name) && domain[name],
  )
  return [
    ...shown.map(name => ({ label: name, value: String(domain[name]) })),
    { label: 'Message hash', value: hashTypedMessage(message).messageHash },
  ]
}

/** The greatest number of its type, by which a message permits everything. */
const greatest = (bits: bigint) => String(2n ** bits - 1n)

function listFiltered(
  message: TypedMessage,
  { contractName, fields }: DisplayFilters,
): DisplayField[] {
  const contract = contractName?.label ? [{ label: 'Contract', value: contractName.label }] : []
  const isPermitSingle = message.primaryType === 'PermitSingle'
  const unlimited = [greatest(256n), ...(isPermitSingle ? [greatest(160n)] : [])]
  const read = (path: string) => toText(getValueFromPath(path, message), unlimited)
  if (!isPermitSingle)
    return [...contract, ...fields.map(({ path, label }) => ({ label, value: read(path) }))]

  const permitted = fields.flatMap(({ path }) => {
    if (path.includes('token')) return { label: 'Token', value: read(path) }
    if (path.includes('amount')) return { label: 'Amount', value: read(path) }
    if (path.includes('expiration'))
      return { label: 'Approval expires', value: formatExpiration(read(path)) }
    return []
  })
  return [...contract, ...permitted]
}

function toText(value: unknown, unlimited: string[]): string {
  if (Array.isArray(value)) return value.map(one => toText(one, unlimited)).join(', ')
  const text = value instanceof Object ? JSON.stringify(value) : String(value)
  return unlimited.includes(text) ? 'Unlimited' : text
}

function formatExpiration(seconds: string): string {
  const date = new Date(Number(seconds) * 1000)
  if (Number.isNaN(date.getTime())) return seconds
  const [, day, time] = /^([^T]+)T([^.]+)/.exec(date.toISOString()) ?? []
  return `${day} ${time} UTC`
}

/** The value at a path such as "details.[].amount": of a list, that of each element. */
export function getValueFromPath(path: string, { message }: TypedMessage): unknown {
  let value: unknown = message
  for (const step of path.split('.')) if (step !== '[]') value = extractKeyValue(step, value)
  if (value === message) throw new Error('getValueFromPath returned the whole original message')
  return value
}

function extractKeyValue(key: string, node: unknown): unknown {
  if (Array.isArray(node)) return node.flatMap(element => extractKeyValue(key, element))
  if (!(node instanceof Object)) return String(node)
  if (!Object.hasOwn(node, key))
    throw new Error(`Could not find key ${key} in ${JSON.stringify(node)} `)
  const value = (node as Record<string, unknown>)[key]
  return value instanceof Object ? value : String(value)
}
