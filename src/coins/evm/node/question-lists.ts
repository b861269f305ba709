import { isHttpError } from '#core/network/network-errors.ts'
import { networkFetch } from '#core/network/network-fetch.ts'

/** Some nodes say in the answer that they are too busy. */
export const LIMIT_CODES = [-32005, 429]

type Question = { id: number; method: string }

/** Whatever it is asked, a node keeps nothing but what is sent. */
const isSending = ({ method }: Question) => method === 'eth_sendRawTransaction'

/**
 * Sends lists of JSON-RPC questions, as the library makes them even of one. Some nodes take none: then
 * each question goes alone, and `onRefusal` is told.
 */
export const sendLists =
  (onRefusal: () => void): typeof fetch =>
  async (input, init) => {
    const questions: Question | Question[] = JSON.parse(String(init?.body))
    const isQuestion = ![questions].flat().some(isSending)
    const send = (body: unknown) =>
      networkFetch(input, { ...init, body: JSON.stringify(body) }, { isQuestion })
    if (!Array.isArray(questions)) return send(questions)
    const ask = async (question: unknown) => (await send(question)).json()
    const askOneByOne = async () => Response.json(await Promise.all(questions.map(ask)))
    if (questions.length === 1) return askOneByOne()

    const answer = await ask(questions).catch(error => {
      if (!isRefusal(error)) throw error
    })
    if (Array.isArray(answer)) return Response.json(answer)
    // One error for all of them.
    const isBusy = LIMIT_CODES.includes(answer?.error?.code)
    if (isBusy) return Response.json(questions.map(({ id }) => ({ ...answer, id })))
    onRefusal()
    return askOneByOne()
  }

/** Of the list, not of whoever asks, nor because there were too many. */
function isRefusal(error: unknown): boolean {
  const status = (isHttpError(error) && error.status) || 0
  return status >= 400 && status < 500 && ![401, 403, 408, 429].includes(status)
}
