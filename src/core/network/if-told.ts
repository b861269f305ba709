import { log } from '#core/log/log.ts'

/**
 * For what is only shown, or what the chain itself refuses at no cost: no account and no payment may hang on it.
 * Without an answer, it gives nothing.
 */
export const ifTold = <Answer>(question: Promise<Answer>): Promise<Answer | undefined> =>
  question.catch((error: unknown) => {
    log('network', 'a question has no answer, and is not needed', error)
    return undefined
  })
