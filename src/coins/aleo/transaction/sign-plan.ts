import { hexToBytes } from '@noble/hashes/utils.js'
import { picksAleoRecords } from '../config.ts'
import { AleoForeignRequest } from '../errors.ts'
import { CREDITS } from '../modes.ts'
import {
  type Authorization,
  createAuthorization,
  createRequestFromIntent,
  type SigningRequest,
} from '../node/sdk-service.ts'
import type { SigningPlan } from './craft-transaction.ts'
import { type Call, checkAuthorization, type SignedTransaction } from './signed-transaction.ts'

/** Each signs the bytes and gives its signature in hexadecimal. */
export type IntentSigner = Record<
  'signRootIntent' | 'signFeeIntent',
  (message: Uint8Array) => Promise<string>
>

/**
 * The SDK service says what to sign and makes an authorisation of the signature. Nothing goes on to the
 * prover that is not what the user wants.
 */
export async function signPlan(
  signer: IntentSigner,
  { currencyId, intent, wanted, fee }: SigningPlan,
  viewKey?: string,
): Promise<SignedTransaction> {
  const authorize = async (
    request: SigningRequest,
    sign: keyof IntentSigner,
    call: Call,
  ): Promise<{ authorization: Authorization; execution_id: string }> => {
    // The calls of one record, or of none, call no others.
    if (request.nested_calls.length > 0) throw new AleoForeignRequest()
    const signature = await signer[sign](hexToBytes(request.tlv))
    // Where the user picks the records, the service expects no list.
    const signatures = picksAleoRecords(currencyId) ? signature : [signature]
    const answer = await createAuthorization(currencyId, request, signatures, viewKey)
    checkAuthorization(answer.authorization, call)
    return answer
  }

  const { microcredits = 0, record } = fee ?? {}
  const feeTerms = { baseFee: microcredits, priorityFee: 0, isFeeSponsored: fee === null }
  const request = await createRequestFromIntent(currencyId, intent, feeTerms, viewKey)
  const { authorization, execution_id } = await authorize(request, 'signRootIntent', wanted)
  if (fee === null) return { authorization, feeAuthorization: null }

  const type = record ? 'fee_private' : 'fee_public'
  const { signer: sender } = wanted
  const feeIntent = {
    intentType: 'transaction',
    amount: String(microcredits),
    asset: { type: 'native' },
    recipient: sender,
    sender,
    type,
    data: {
      type,
      priorityFee: 0,
      executionId: execution_id,
      ...(record && { record: record.decryptedData }),
    },
  }
  const terms = [`${microcredits}u64`, '0u64', execution_id]
  const feeRequest = await createRequestFromIntent(currencyId, feeIntent, null, viewKey)
  const paid = await authorize(feeRequest, 'signFeeIntent', {
    signer: sender,
    program: CREDITS,
    function: type,
    inputs: record ? [{ commitment: record.commitment }, ...terms] : terms,
  })
  return { authorization, feeAuthorization: paid.authorization }
}
