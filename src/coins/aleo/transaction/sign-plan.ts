import { bytesToHex, hexToBytes } from '@noble/hashes/utils.js'
import type { ReportProgress } from '#core/model/sign-events.ts'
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
import {
  type Call,
  checkAuthorization,
  type SignedTransaction,
  spendsSeveralRecords,
} from './signed-transaction.ts'

/** Each signs the bytes and gives its signature in hexadecimal. */
export type IntentSigner = Record<
  'signRootIntent' | 'signNestedCall' | 'signFeeIntent',
  (message: Uint8Array) => Promise<string>
>

/**
 * The service fits the calls of several records together, and needs the key of each for it: of the one
 * that holds them, then of those below it, one for each record.
 */
export async function addCallKeys(
  plan: SigningPlan,
  getTvk: (index?: number) => Promise<Uint8Array>,
  report: ReportProgress,
): Promise<SigningPlan> {
  if (!spendsSeveralRecords(plan.wanted)) return plan
  const total = plan.wanted.inputs.filter(input => typeof input !== 'string').length + 1
  const tvks: string[] = []
  report({ total, index: 0, progress: 0.01 })
  for (let index = 0; index < total; index++) {
    tvks.push(bytesToHex(await getTvk(index || undefined)))
    report({ total, index, progress: (index + 1) / total })
  }
  return { ...plan, intent: { ...plan.intent, data: { ...plan.intent.data, tvks } } }
}

/** Those that a call makes, in the order in which they happen. */
const listCalls = ({ nested_calls }: SigningRequest): SigningRequest[] =>
  nested_calls.flatMap(call => [call, ...listCalls(call)])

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
    sign: 'signRootIntent' | 'signFeeIntent',
    call: Call,
  ): Promise<{ authorization: Authorization; execution_id: string }> => {
    const calls = listCalls(request)
    if (calls.length > 0 && !spendsSeveralRecords(call)) throw new AleoForeignRequest()
    const signature = await signer[sign](hexToBytes(request.tlv))
    const signatures = [signature]
    for (const { tlv } of calls) signatures.push(await signer.signNestedCall(hexToBytes(tlv)))
    const answer = await createAuthorization(
      currencyId,
      request,
      // Where the user picks the records, the service expects no list.
      picksAleoRecords(currencyId) ? signature : signatures,
      viewKey,
    )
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
