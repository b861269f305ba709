import { jsonService } from '../../service.ts'
import {
  authorize,
  CREDITS,
  loadLibrary,
  type Message,
  readMessage,
  writeMessage,
} from './library.ts'
import { seal } from './prover.ts'

type Intent = {
  type: string
  amount: number
  recipient: string
  sender: string
  data?: {
    /** Of a token. */
    programId?: string
    withdrawal?: string
    executionId?: string
    priorityFee?: number
    records?: Decrypted[]
    record?: Decrypted
  }
}

/** As this service gives it. */
type Decrypted = { text: string }

/** The functions of coins and tokens have the same names. */
const nameFunction = (type: string): string =>
  type.replace('_token', '').replace('convert_', 'transfer_')

function toMessage({ type, amount, recipient, sender, data = {} }: Intent): Message {
  const { programId: program = CREDITS } = data
  const sum = `${amount}${program === CREDITS ? 'u64' : 'u128'}`
  const records = (data.records ?? []).map(({ text }) => text)
  const inputs: Partial<Record<string, string[]>> = {
    bond_public: [recipient, data.withdrawal ?? '', sum],
    unbond_public: [sender, sum],
    claim_unbond_public: [sender],
    fee_private: [data.record?.text ?? '', sum, `${data.priorityFee}u64`, data.executionId ?? ''],
    fee_public: [sum, `${data.priorityFee}u64`, data.executionId ?? ''],
  }
  return {
    signer: sender,
    program,
    function: nameFunction(type),
    inputs: inputs[type] ?? [...records, recipient, sum],
  }
}

/** Puts transactions together with the chain's library. Lies where a test wants it to. */
export function createSdkService() {
  const lie = { distort: (message: Message): Message => message }
  const service = jsonService('aleo-sdk', {
    '/transactions/request': (_query, body) => {
      const message = lie.distort(toMessage((body as { intent: Intent }).intent))
      // The real service gives text within text.
      return JSON.stringify({ tlv: writeMessage(message), nested_calls: [] })
    },
    '/transactions/authorization': (_query, body) => {
      const { request, signatures, view_key } = body as Signed
      const signed = Buffer.from([signatures].flat()[0] ?? '', 'hex')
      return authorize(readMessage(request.tlv), signed, view_key)
    },
    '/encrypt_proving_request': (_query, body) => ({ encrypted: seal(body as object) }),
    '/encrypt_registration': (_query, body) => ({ encrypted: seal(body as object) }),

    '/decrypt': async (_query, body) => {
      const { ciphertext, view_key } = body as { ciphertext: string; view_key: string }
      const { RecordCiphertext, ViewKey } = await loadLibrary()
      const record = RecordCiphertext.fromString(ciphertext).decrypt(ViewKey.from_string(view_key))
      return {
        text: record.toString(),
        data: readWorth(record.toString()),
      }
    },
    '/symmetric_decrypt': async (_query, body) => {
      const question = body as Record<string, string> & { index: number }
      const { Ciphertext, Group, ViewKey } = await loadLibrary()
      const plaintext = Ciphertext.fromString(question.ciphertext ?? '').decryptWithTransitionInfo(
        ViewKey.from_string(question.view_key ?? ''),
        Group.fromString(question.transition_public_key ?? ''),
        question.program ?? '',
        question.function_name ?? '',
        question.index,
      )
      return { plaintext: plaintext.toString() }
    },
  })
  return { service, lie }
}

/** Credits are worth `microcredits`, and tokens an `amount`. */
function readWorth(text: string): Record<string, string> {
  const [, name = '', value = ''] = /(microcredits|amount): ([\w.]+)/.exec(text) ?? []
  return { [name]: value }
}

type Signed = { request: { tlv: string }; signatures: string | string[]; view_key?: string }
