import { z } from 'zod'
import { network } from '#core/network/network.ts'
import { serviceUrl } from '#core/network/service-address.ts'
import { getAleoConfig } from '../config.ts'
import { AleoServiceMissing } from '../errors.ts'
import { integer, type Transition } from './ask-node.ts'

/** The service only computes. */
async function askSdk<Schema extends z.ZodType>(
  currencyId: string,
  schema: Schema,
  path: string,
  data: object | string,
): Promise<z.infer<Schema>> {
  const { sdk } = getAleoConfig(currencyId).apiUrls
  if (!sdk) throw new AleoServiceMissing()
  const url = serviceUrl(sdk, path)
  const answer = await network({ method: 'POST', url, data, isQuestion: true })
  return schema.parse(answer.data)
}

/** Some answers come as JSON within JSON. */
const unpack = <Schema extends z.ZodType>(schema: Schema) =>
  z.preprocess(value => (typeof value === 'string' ? JSON.parse(value) : value), schema)

const signable = z.looseObject({
  tlv: z.string(),
  get nested_calls() {
    return z.array(signable).default([])
  },
})
const signingRequest = unpack(signable)

/** What the device signs, and what the service needs again to make use of the signature. */
export type SigningRequest = z.infer<typeof signingRequest>

/** What the service makes a request of. The amount is decimal. */
export type RequestedIntent = {
  amount: string
  type: string
  /** Of a payment from several records, also the keys to all its calls. */
  data?: { tvks?: string[]; [more: string]: unknown }
  [more: string]: unknown
}

export const createRequestFromIntent = (
  currencyId: string,
  { amount, ...intent }: RequestedIntent,
  fee: object | null,
  viewKey?: string,
): Promise<SigningRequest> => {
  const { tvks = [] } = intent.data ?? {}
  const rest = JSON.stringify({
    intent,
    fee,
    ...(viewKey && { view_key: viewKey }),
    // Unverified: that the service wants the same list here, too.
    ...(tvks.length > 0 && { tvks }),
  })
  // The service wants a number, and JavaScript would round that of a token with many digits.
  const data = rest.replace('{"intent":{', `{"intent":{"amount":${BigInt(amount)},`)
  return askSdk(currencyId, signingRequest, '/transactions/request', data)
}

const call = z.looseObject({
  signer: z.string(),
  program: z.string(),
  function: z.string(),
  inputs: z.array(z.string()),
  /** A record's also has its commitment. */
  input_ids: z.array(z.looseObject({ commitment: z.string().nullish() })),
})
const transition = z.looseObject({
  id: z.string(),
  outputs: z.array(z.looseObject({ id: z.string() })),
})

/** What the chain calls a transaction before it is proved. The prover gets it as it came. */
export const authorization = z.looseObject({
  requests: z.array(call).min(1),
  transitions: z.array(transition).min(1),
})

export type Authorization = z.infer<typeof authorization>

const authorized = z.object({
  authorization: unpack(authorization),
  execution_id: z.string(),
})

export const createAuthorization = (
  currencyId: string,
  request: SigningRequest,
  signatures: string | string[],
  viewKey?: string,
): Promise<z.infer<typeof authorized>> =>
  askSdk(currencyId, authorized, '/transactions/authorization', {
    request,
    signatures,
    ...(viewKey && { view_key: viewKey }),
  })

const encrypted = z.object({ encrypted: z.string() })

export type ProvingRequest = {
  authorization: Authorization
  fee_authorization: Authorization | null
  broadcast: boolean
}

export const encryptProvingRequest = async (
  currencyId: string,
  publicKey: string,
  request: ProvingRequest,
): Promise<string> => {
  const data = { public_key: publicKey, proving_request: request }
  return (await askSdk(currencyId, encrypted, '/encrypt_proving_request', data)).encrypted
}

/** For the scanner: from block 0 on. */
export const encryptRegistration = async (
  currencyId: string,
  publicKey: string,
  viewKey: string,
): Promise<string> => {
  const data = { public_key: publicKey, view_key: viewKey, start: 0 }
  return (await askSdk(currencyId, encrypted, '/encrypt_registration', data)).encrypted
}

const decrypted = z.looseObject({
  data: z.looseObject({ microcredits: integer.optional(), amount: integer.optional() }),
})

/** With what the record is worth. Tokens have an amount; some records are no money at all. */
export async function decryptRecord(
  currencyId: string,
  ciphertext: string,
  viewKey: string,
): Promise<{ microcredits: bigint; decryptedData: Record<string, unknown> }> {
  const data = { ciphertext, view_key: viewKey }
  const answer = await askSdk(currencyId, z.looseObject({}), '/decrypt', data)
  const { microcredits, amount = 0n } = decrypted.parse(answer).data
  return { microcredits: microcredits ?? amount, decryptedData: answer }
}

/** An argument that only the parties to a payment can read. */
export async function decryptArgument(
  currencyId: string,
  { program, function: name, tpk, inputs }: Transition,
  index: number,
  viewKey: string,
): Promise<string> {
  const answer = await askSdk(
    currencyId,
    z.object({ plaintext: z.string() }),
    '/symmetric_decrypt',
    {
      index,
      ciphertext: inputs[index]?.value,
      transition_public_key: tpk,
      view_key: viewKey,
      program,
      function_name: name,
    },
  )
  return answer.plaintext
}
