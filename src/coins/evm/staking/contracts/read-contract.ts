import {
  type Abi,
  type AbiStateMutability,
  type ContractFunctionArgs,
  type ContractFunctionName,
  type ContractFunctionReturnType,
  decodeFunctionResult,
  encodeFunctionData,
} from 'viem'
import { toError } from '#core/errors/typed-error.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import type { Logger } from '../../config.ts'
import type { NodeApi } from '../../node/node-api.ts'

export type Caller = Pick<NodeApi, 'call'>

/** Calls that start together share their requests. */
export async function readContract<
  const abi extends Abi,
  name extends ContractFunctionName<abi>,
  const args extends ContractFunctionArgs<abi, AbiStateMutability, name>,
>(
  node: Caller,
  to: string,
  call: { abi: abi; functionName: name; args: args },
): Promise<ContractFunctionReturnType<abi, AbiStateMutability, name, args>> {
  const data = await node.call({ to, data: encodeFunctionData(call as never) })
  try {
    return decodeFunctionResult({ ...call, data } as never) as never
  } catch (cause) {
    throw new Error(`unexpected ${call.functionName} result`, { cause })
  }
}

/**
 * What the chain refuses to tell is logged and left out. Any other failure goes on, or stakes would
 * seem to be gone.
 */
export async function skipRefusal<Result>(
  reading: Promise<Result>,
  logger: Logger,
  message: string,
  asked: object,
): Promise<Result | undefined> {
  try {
    return await reading
  } catch (thrown) {
    if (isHttpError(thrown)) throw thrown
    logger('coin-evm/staking', message, { ...asked, error: toError(thrown).message })
    return undefined
  }
}
