import { delay } from '#core/async/retry.ts'
import {
  makeSampleCard,
  makeSampleUser,
  sampleCardPicture,
  sampleCashback,
} from '#packages/pay/card-api/samples/sample-card.ts'
import { isOfSampleSession } from '#packages/pay/card-api/samples/sample-session.ts'
import { getMockState } from './card-state.ts'
import { getMockTransactions, pageOfMockTransactions } from './card-transactions.ts'
import {
  cardLinkedWallets,
  getMockInternalWallets,
  internalWalletsAnswer,
  isWalletReorderEnabled,
  reorderMockWallets,
} from './card-wallets.ts'
import type { Answer, Answers } from './find-answer.ts'

/** Nobody else answers there. */
const PICTURE_ADDRESS = 'https://card-picture.invalid/v1/mock'
const SAVING_TIME = 200

/** What the made-up session gets; a real one goes to the issuer. */
const onlyMocked =
  (answer: (request: Request) => unknown): Answer =>
  request =>
    isOfSampleSession(request) ? answer(request) : undefined

const refuse = (status: number, message: string) => Response.json({ message }, { status })

/** The first whose path fits the end of the address is asked; what it leaves goes to the network. */
export const cardAnswers: Answers = [
  [
    'GET /v1/user',
    request => {
      const { accountVerified = isOfSampleSession(request) || undefined } = getMockState()
      return accountVerified === undefined ? undefined : makeSampleUser(accountVerified)
    },
  ],
  [
    'GET /v1/card/status',
    request => {
      const { hasCard = isOfSampleSession(request) || undefined } = getMockState()
      if (hasCard === undefined) return undefined
      return hasCard ? makeSampleCard() : refuse(404, 'No card ordered')
    },
  ],
  [
    'GET /v1/card/transactions',
    request =>
      getMockTransactions() || isOfSampleSession(request)
        ? pageOfMockTransactions(request)
        : undefined,
  ],
  [
    'POST /v1/card/details/token',
    onlyMocked(() => ({ token: 'mock-card-details', imageUrl: PICTURE_ADDRESS })),
  ],
  [
    'GET /v1/mock',
    ({ url }) =>
      url === PICTURE_ADDRESS
        ? new Response(sampleCardPicture, { headers: { 'Content-Type': 'image/svg+xml' } })
        : undefined,
  ],
  [
    'GET /v1/wallet/internal',
    request => internalWalletsAnswer(getMockState().walletFunded, isOfSampleSession(request)),
  ],
  [
    'GET /v1/wallet/internal/card_linked',
    request => {
      const isMocked =
        getMockInternalWallets() ||
        isWalletReorderEnabled() ||
        getMockState().walletFunded !== undefined ||
        isOfSampleSession(request)
      return isMocked ? cardLinkedWallets() : undefined
    },
  ],
  [
    'PUT /v1/wallet/internal/card_linked/priority',
    async request => {
      if (!isWalletReorderEnabled())
        return isOfSampleSession(request) ? refuse(501, 'wallet reorder is not mocked') : undefined
      const body = await request.json().catch(() => undefined)
      await delay(SAVING_TIME)
      return { success: reorderMockWallets(body?.wallets ?? []) }
    },
  ],
  ['GET /v1/card/cashback', onlyMocked(() => sampleCashback)],
  ['* /v1/*', onlyMocked(({ url }) => refuse(501, `${new URL(url).pathname} is not mocked`))],
]
