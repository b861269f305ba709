import { z } from 'zod'
import { AleoForeignSignature } from '../errors.ts'
import { type Authorization, authorization } from '../node/sdk-service.ts'

const signed = z.object({
  authorization,
  /** Nothing when somebody else pays the fee. */
  feeAuthorization: authorization.nullable(),
})

export type SignedTransaction = z.infer<typeof signed>

export const readSigned = (text: string): SignedTransaction => signed.parse(JSON.parse(text))

/** The chain's name for the payment itself. The transaction gets its own once it is proved. */
export const nameTransition = ({ transitions }: Authorization): string => transitions[0]?.id ?? ''

export type Call = {
  signer: string
  program: string
  function: string
  /** As they are written in the chain's language. A record is known by its commitment. */
  inputs: (string | { commitment: string })[]
}

/** Somebody else has put it together: one doubled amount, and more is paid than the user has agreed to. */
export function checkAuthorization({ requests }: Authorization, wanted: Call): void {
  const [request, ...others] = requests
  const isSame =
    request?.signer === wanted.signer &&
    request.program === wanted.program &&
    request.function === wanted.function &&
    request.inputs.length === wanted.inputs.length &&
    wanted.inputs.every((input, index) =>
      typeof input === 'string'
        ? request.inputs[index]?.replace(/\.\w+$/, '') === input
        : request.input_ids[index]?.commitment === input.commitment,
    )
  if (isSame && others.length === 0) return
  throw new AleoForeignSignature(undefined, { mayBeSent: true })
}
