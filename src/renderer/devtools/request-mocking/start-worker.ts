import { getEnv, setEnv } from '#core/env/env.ts'
import { setStandIn } from '#core/network/fetch-anywhere.ts'
import { cardAnswers } from './card-answers.ts'
import { countervalueAnswers } from './countervalue-answers.ts'
import { type Answers, findAnswer } from './find-answer.ts'
import { marketAnswers } from './market-answers.ts'

/** So that the screens ask at all where no service is set. Nobody else answers there. */
const placeholders = {
  TALISO_COUNTERVALUES_API: 'https://countervalues.invalid',
  CARD_BAANX_API_URL: 'https://card.invalid',
  CARD_OAUTH_REDIRECT_URI: 'https://card.invalid/done',
} as const

/** Made-up prices and a made-up card, in front of the network. The next start begins without them. */
export function startWorker(): void {
  for (const name of Object.keys(placeholders) as (keyof typeof placeholders)[])
    if (!getEnv(name)) setEnv(name, placeholders[name])
  setStandIn(request => {
    const prices = getEnv('TALISO_COUNTERVALUES_API')
    const isPrice = prices !== '' && request.url.startsWith(`${prices}/`)
    return findAnswer(isPrice ? listPriceAnswers(prices) : cardAnswers, request)
  })
}

/** A service has markets of its own. */
const listPriceAnswers = (service: string): Answers =>
  service === placeholders.TALISO_COUNTERVALUES_API
    ? [...countervalueAnswers, ...marketAnswers]
    : countervalueAnswers
