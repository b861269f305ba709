import { isAccountAddress, isTezosAddress } from '../address.ts'
import { UnsupportedOperationKind } from '../errors.ts'
import type { Operation, Parameters, Step } from './encode-transaction.ts'

/** What an embedded app wants to have done. Fees may be missing. */
export type RawStep = Step & Partial<Pick<Operation, 'fee' | 'gas_limit' | 'storage_limit'>>

const feeNames = ['fee', 'gas_limit', 'storage_limit'] as const

export function readRawSteps(text: string): RawStep[] {
  const steps = parse(text)
  if (!Array.isArray(steps) || steps.length === 0) fail('expected a non-empty array of operations')
  return steps.map(validateRawOperation)
}

function parse(text: string): unknown {
  try {
    return JSON.parse(text)
  } catch {
    return fail('rawTransaction must be a JSON array of operations')
  }
}

const isNumeral = (value: unknown): value is string =>
  typeof value === 'string' && /^\d+$/.test(value)

function validateRawOperation(element: unknown): RawStep {
  if (!(element instanceof Object) || Array.isArray(element)) fail('invalid operation')
  const { kind, destination, amount, delegate, parameters, ...rest } = element as Record<
    string,
    unknown
  >
  const fees: Pick<RawStep, (typeof feeNames)[number]> = {}
  for (const name of feeNames) {
    const value = rest[name]
    if (value === undefined) continue
    if (!isNumeral(value)) fail(`\`${name}\` must be a non-negative integer string`)
    fees[name] = value
  }
  if (kind === 'delegation') {
    if (delegate === undefined) return { kind, ...fees }
    if (typeof delegate === 'string' && isAccountAddress(delegate))
      return { kind, delegate, ...fees }
    fail('`delegate` must be a valid implicit account address when present')
  }
  if (kind !== 'transaction') {
    throw new UnsupportedOperationKind('unsupported operation kind', { kind: String(kind) })
  }
  if (typeof destination !== 'string' || !isTezosAddress(destination)) {
    fail('a transaction requires a valid `destination` address')
  }
  if (!isNumeral(amount)) fail('`amount` must be a non-negative integer string (mutez)')
  if (BigInt(amount) > BigInt(Number.MAX_SAFE_INTEGER)) {
    fail('`amount` exceeds the safe integer range')
  }
  const call = parameters === undefined ? {} : { parameters: parameters as Parameters }
  return { kind, destination, amount, ...call, ...fees }
}

export function fail(problem: string): never {
  throw new Error(`craftRawOperations: ${problem}`)
}
