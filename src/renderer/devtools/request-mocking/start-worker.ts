import { getEnv } from '#core/env/env.ts'
import { setStandIn } from '#core/network/fetch-anywhere.ts'
import { cardAnswers } from './card-answers.ts'
import { countervalueAnswers } from './countervalue-answers.ts'
import { findAnswer } from './find-answer.ts'

/** Made-up prices and a made-up card, in front of the network. The next start begins without them. */
export function startWorker(): void {
  setStandIn(request => {
    const prices = getEnv('TALISO_COUNTERVALUES_API')
    const isPrice = prices !== '' && request.url.startsWith(`${prices}/`)
    return findAnswer(isPrice ? countervalueAnswers : cardAnswers, request)
  })
}
