import { RpcRefusalError } from '#coins/evm/errors.ts'

/** The contract says no. Other failures may pass. */
export function isContractRevert(error: unknown): boolean {
  return (
    error instanceof RpcRefusalError &&
    /revert|execution error|out of gas|invalid opcode/i.test(error.message)
  )
}

export function isContractBlocked(error: unknown): boolean {
  return error instanceof Error && /contract is blocked/i.test(error.message)
}
