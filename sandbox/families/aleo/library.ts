import type * as Library from '@provablehq/sdk/mainnet.js'
import { hashOf } from '../../services/hash.ts'
import { TOKEN, tokenProgram } from './token-program.ts'

let loading: Promise<typeof Library> | undefined

/** The chain's own library, which takes a moment and much memory: only who asks for Aleo waits for it. */
export function loadLibrary(): Promise<typeof Library> {
  loading ??= import('@provablehq/sdk/mainnet.js').then(library => {
    keepQuiet()
    return library
  })
  return loading
}

const CHATTER = /^(Creating proving request|Adding program to the process)/

/** It tells the console of each transaction that it begins. */
function keepQuiet(): void {
  const { log } = console
  console.log = (...texts) => {
    if (!CHATTER.test(String(texts[0]))) log(...texts)
  }
}

const types: Partial<Record<string, string[]>> = {
  transfer_public: ['address.public', 'u64.public'],
  transfer_private: ['credits.record', 'address.private', 'u64.private'],
  transfer_private_to_public: ['credits.record', 'address.public', 'u64.public'],
  transfer_public_to_private: ['address.private', 'u64.public'],
  bond_public: ['address.public', 'address.public', 'u64.public'],
  unbond_public: ['address.public', 'u64.public'],
  claim_unbond_public: ['address.public'],
  fee_private: ['credits.record', 'u64.public', 'u64.public', 'field.public'],
  fee_public: ['u64.public', 'u64.public', 'field.public'],
  pay_in_parts: ['address.private', 'u128.private'],
}

export const CREDITS = 'credits.aleo'
/** Made up: spends several records with a call for each. */
export const FRAME = 'several_records.aleo'

/** Of the arguments that a function takes. */
function typesOf({ program, function: name }: Pick<Message, 'program' | 'function'>): string[] {
  const found = types[name]
  if (!found) throw new Error(`${name} is not expected`)
  return program === TOKEN
    ? found.map(type => type.replace('u64', 'u128').replace('credits.', 'token.'))
    : found
}

/** What is to be signed. Its real form exists only inside the real service. */
export type Message = { signer: string; program: string; function: string; inputs: string[] }

export const writeMessage = (message: Message): string =>
  Buffer.from(JSON.stringify(message)).toString('hex')

export const readMessage = (bytes: Uint8Array | string): Message =>
  JSON.parse(
    (typeof bytes === 'string' ? Buffer.from(bytes, 'hex') : Buffer.from(bytes)).toString(),
  )

type Key = InstanceType<typeof Library.PrivateKey>

const SIGNATURE = 128
const FIELD = 32

/** The signature, the keys of the call and of the signer's tags, then what belongs to each record. */
export async function signMessage(key: Key, message: Message): Promise<Uint8Array> {
  const { ExecutionRequest } = await loadLibrary()
  const nothing = undefined
  const request = ExecutionRequest.sign(
    key,
    message.program,
    message.function,
    message.inputs,
    typesOf(message),
    nothing,
    nothing,
    true,
    false,
  )
  const records = request.inputIds().filter(id => Array.isArray(id)) as {
    toBytesLe(): Uint8Array
  }[][]
  return Buffer.concat([
    request.signature().toBytesLe(),
    request.tvk().toBytesLe(),
    request.skTag().toBytesLe(),
    ...records.map(([, gamma]) => gamma?.toBytesLe() ?? new Uint8Array()),
  ])
}

export type Argument = { type: string; id: string; value?: string; tag?: string }
export type Transition = {
  id: string
  program: string
  function: string
  inputs: Argument[]
  outputs: Argument[]
  tpk: string
}
export type Authorization = {
  requests: Message[]
  transitions: Transition[]
}

async function createRequest(message: Message, signed: Uint8Array, viewKey?: string) {
  const library = await loadLibrary()
  const part = (index: number) =>
    signed.slice(SIGNATURE + index * FIELD, SIGNATURE + (index + 1) * FIELD)
  const gammas = signed.length > SIGNATURE + 2 * FIELD ? [part(2)] : []
  return library.buildExecutionRequestFromExternallySignedData(
    {
      programId: message.program,
      functionName: message.function,
      inputs: message.inputs,
      inputTypes: typesOf(message),
      signature: signed.slice(0, SIGNATURE),
      tvk: part(0),
      signer: message.signer,
      skTag: part(1),
    },
    viewKey ? { viewKey, gammas } : {},
  )
}

type Authorized = { authorization: Authorization; execution_id: string }

export async function authorize(
  message: Message,
  signed: Uint8Array,
  viewKey?: string,
): Promise<Authorized> {
  const library = await loadLibrary()
  const request = await createRequest(message, signed, viewKey)
  const program =
    message.program === TOKEN ? tokenProgram : library.Program.getCreditsProgram().toString()
  const authorization = await library.ProgramManagerBase.buildAuthorizationFromExecutionRequest(
    request,
    program,
    false,
  )
  return {
    authorization: JSON.parse(authorization.toString()),
    execution_id: authorization.toExecutionId().toString(),
  }
}

/** Calls that are signed one by one, below the one that holds them together. */
export async function authorizeParts(
  frame: Message,
  signed: Uint8Array,
  parts: Authorized[],
): Promise<Authorized> {
  const request: Message = JSON.parse((await createRequest(frame, signed)).toString())
  const { program, function: name } = frame
  const id = `au1${hashOf(parts[0]?.execution_id ?? '')}`
  return {
    authorization: {
      requests: [request, ...parts.flatMap(({ authorization }) => authorization.requests)],
      transitions: [
        ...parts.flatMap(({ authorization }) => authorization.transitions),
        { id, program, function: name, inputs: [], outputs: [], tpk: '1group' },
      ],
    },
    execution_id: parts[0]?.execution_id ?? '',
  }
}

/** Whether the signer has agreed to exactly this. */
export async function isSigned({ requests }: Authorization): Promise<boolean> {
  const { ExecutionRequest } = await loadLibrary()
  const isFrame = requests.length > 1
  return requests.every(
    (request, index) =>
      (isFrame && index === 0 ? [FRAME] : [CREDITS, TOKEN]).includes(request.program) &&
      ExecutionRequest.fromString(JSON.stringify(request)).verify(
        typesOf(request),
        true,
        undefined,
      ),
  )
}
