import { failure, jsonService } from '../../service.ts'
import {
  authorize,
  authorizeParts,
  CREDITS,
  FRAME,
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
    /** Of all calls that several records need. */
    tvks?: string[]
    record?: Decrypted
  }
}

/** As this service gives it. */
type Decrypted = { text: string }

/** The functions of coins and tokens have the same names. */
const nameFunction = (type: string): string =>
  type.replace('_token', '').replace('convert_', 'transfer_')

/** One for each record, as far as it goes. */
function* splitIntent(intent: Intent): Generator<Intent> {
  let left = intent.amount
  for (const record of intent.data?.records ?? []) {
    const [worth = '0'] = Object.values(readWorth(record.text))
    const amount = Math.min(left, Number.parseInt(worth, 10))
    left -= amount
    yield { ...intent, amount, data: { ...intent.data, records: [record] } }
  }
}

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
      const { intent, tvks: keys = [] } = body as { intent: Intent; tvks?: string[] }
      const write = (message: Message) => writeMessage(lie.distort(message))
      const { records = [], tvks = [] } = intent.data ?? {}
      // The real service gives text within text.
      if (records.length <= 1) {
        return JSON.stringify({ tlv: write(toMessage(intent)), nested_calls: [] })
      }
      const isWhole = tvks.length === records.length + 1 && keys.join() === tvks.join()
      if (!isWhole) return failure(400, 'a key is missing')
      const { sender: signer, recipient, amount } = intent
      const inputs = [recipient, `${amount}u128`]
      return JSON.stringify({
        tlv: write({ signer, program: FRAME, function: 'pay_in_parts', inputs }),
        nested_calls: [...splitIntent(intent)].map(part => ({ tlv: write(toMessage(part)) })),
      })
    },
    '/transactions/authorization': async (_query, body) => {
      const { request, signatures, view_key } = body as Signed
      const [signed = Buffer.of(), ...others] = [signatures]
        .flat()
        .map(signature => Buffer.from(signature, 'hex'))
      const message = readMessage(request.tlv)
      if (others.length === 0) return authorize(message, signed, view_key)
      const parts = await Promise.all(
        request.nested_calls.map(({ tlv }, index) =>
          authorize(readMessage(tlv), others[index] ?? Buffer.of(), view_key),
        ),
      )
      return authorizeParts(message, signed, parts)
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

type Signed = {
  request: { tlv: string; nested_calls: { tlv: string }[] }
  signatures: string | string[]
  view_key?: string
}
