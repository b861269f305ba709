import type { MessageInstruction, SolanaMessage } from '../formats/read-message.ts'

/** Sets the price and limits of the computation, and moves nothing. */
export const COMPUTE_BUDGET_PROGRAM = 'ComputeBudget111111111111111111111111111111'

export const isAboutFees = ({ programId }: MessageInstruction): boolean =>
  programId === COMPUTE_BUDGET_PROGRAM

/** Each once, in the order of the instructions. */
export function listPrograms({ instructions }: SolanaMessage): string[] {
  const programIds = instructions.filter(one => !isAboutFees(one)).map(({ programId }) => programId)
  return [...new Set(programIds)]
}
