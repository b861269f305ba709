import { delay } from '#core/async/retry.ts'
import { isHttpError } from '#core/network/network-errors.ts'
import { networkFetch } from '#core/network/network-fetch.ts'

type Question = { id: number; method: string }
type Refusal = { code?: unknown; message?: unknown }
type Answer = { id?: unknown; error?: Refusal }

/** Milliseconds before what was too much is asked again. */
const PAUSES = [1000, 2000, 4000, 8000]

/** Whatever it is asked, a node keeps nothing but what is sent. */
const isSending = ({ method }: Question) => method === 'eth_sendRawTransaction'

/** Some nodes say in the answer that they are too busy. A contract that refuses may use such words, too. */
export function isTooMuch({ code, message }: Refusal = {}): boolean {
  const text = String(message)
  const isSaid = /(rate|request) limit|too many requests/i.test(text) && !/revert/i.test(text)
  return code === -32005 || code === 429 || isSaid
}

/**
 * Sends lists of JSON-RPC questions, as the library makes them even of one. Some nodes take none: then
 * each question goes alone, and `onRefusal` is told. Others answer a part of the list, and have the rest
 * asked again.
 */
export const sendLists =
  (onRefusal: () => void): typeof fetch =>
  async (input, init) => {
    const asked: Question | Question[] = JSON.parse(String(init?.body))
    const questions = [asked].flat()
    const isQuestion = !questions.some(isSending)
    const send = async (body: unknown) => {
      const request = { ...init, body: JSON.stringify(body) }
      return (await networkFetch(input, request, { isQuestion })).json()
    }
    const ask = async (open: Question[]): Promise<Answer[]> => {
      const askOneByOne = () => Promise.all(open.map(send))
      if (open.length === 1) return askOneByOne()
      const answer = await send(open).catch(error => {
        if (!isRefusal(error)) throw error
      })
      if (Array.isArray(answer)) return answer
      // One error for all of them.
      if (isTooMuch(answer?.error)) return open.map(({ id }) => ({ ...answer, id }))
      onRefusal()
      return askOneByOne()
    }
    const answers = await askUntilTold(ask, questions, isQuestion ? PAUSES : [])
    return Response.json(Array.isArray(asked) ? answers : answers[0])
  }

async function askUntilTold(
  ask: (questions: Question[]) => Promise<Answer[]>,
  questions: Question[],
  pauses: readonly number[],
): Promise<Answer[]> {
  const answers = await ask(questions)
  const refusal = answers.find(({ error }) => isTooMuch(error))
  if (!refusal) return answers
  const told = answers.filter(({ error }) => !isTooMuch(error))
  // Not by the refusals: they may name no question.
  const toldIds = new Set(told.map(({ id }) => String(id)))
  const open = questions.filter(({ id }) => !toldIds.has(String(id)))
  const [pause, ...rest] = pauses
  if (pause === undefined) return [...told, ...open.map(({ id }) => ({ ...refusal, id }))]
  await delay(pause)
  return [...told, ...(await askUntilTold(ask, open, rest))]
}

/** Of the list, not of whoever asks, nor because there were too many. */
function isRefusal(error: unknown): boolean {
  const status = (isHttpError(error) && error.status) || 0
  return status >= 400 && status < 500 && ![401, 403, 408, 429].includes(status)
}
