import { z } from 'zod'
import { AleoForeignSignature } from '../errors.ts'
import { CREDITS } from '../modes.ts'
import { readInteger } from '../node/ask-node.ts'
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

/** The chain's own functions spend one record. */
export const spendsSeveralRecords = ({ inputs }: Call): boolean =>
  inputs.filter(input => typeof input !== 'string').length > 1

/** Somebody else has put it together: one doubled amount, and more is paid than the user has agreed to. */
export function checkAuthorization({ requests }: Authorization, wanted: Call): void {
  const isWanted = spendsSeveralRecords(wanted)
    ? paysInParts(requests, wanted)
    : requests.length === 1 && isSameCall(requests[0], wanted)
  if (!isWanted) throw new AleoForeignSignature(undefined, { mayBeSent: true })
}

type Request = Authorization['requests'][number]

/** Without its word on who can read it. */
const readInput = (input = ''): string => input.replace(/\.\w+$/, '')

const isSameCall = (request: Request | undefined, wanted: Call): boolean =>
  request?.signer === wanted.signer &&
  request.program === wanted.program &&
  request.function === wanted.function &&
  request.inputs.length === wanted.inputs.length &&
  wanted.inputs.every((input, index) =>
    typeof input === 'string'
      ? readInput(request.inputs[index]) === input
      : request.input_ids[index]?.commitment === input.commitment,
  )

/**
 * Several records take a call for each, and one of another program that holds them together. What that
 * does is not known, but it names nobody else, and coins move only by the calls below it: they join
 * records or pay the recipient, in all what the user has agreed to.
 */
function paysInParts([frame, ...calls]: Request[], wanted: Call): boolean {
  const { signer, program } = wanted
  const [recipient, amount] = wanted.inputs.filter(input => typeof input === 'string')
  const named = frame?.inputs.flatMap(input => input.match(/aleo1\w+/g) ?? []) ?? []
  const payments = calls.filter(call => call.function !== 'join')
  const paid = payments.reduce((sum, { inputs }) => sum + readInteger(inputs[2] ?? ''), 0n)
  return (
    frame?.signer === signer &&
    ![CREDITS, program].includes(frame.program) &&
    named.every(address => address === recipient || address === signer) &&
    calls.every(call => call.signer === signer && call.program === program) &&
    payments.every(
      call => call.function === wanted.function && readInput(call.inputs[1]) === recipient,
    ) &&
    paid === readInteger(amount ?? '')
  )
}
