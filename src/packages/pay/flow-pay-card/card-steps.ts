import type { PayCardTransaction, PayCardUser } from '#packages/pay/card-api/card-protocol.ts'
import type { CardWallet } from './card-wallets.ts'

const CARD_STEPS = ['create-account', 'choose-card-type', 'top-up-card', 'first-purchase'] as const
export type CardStepId = (typeof CARD_STEPS)[number]
export type CardStep = { id: CardStepId; isDone: boolean }

type Facts = {
  user: PayCardUser | undefined
  hasCard: boolean
  wallets: readonly Pick<CardWallet, 'balance'>[]
  transactions: readonly Pick<PayCardTransaction, 'status'>[]
}

/** From the account with the issuer to the first purchase. */
export function listCardSteps({ user, hasCard, wallets, transactions }: Facts): CardStep[] {
  const isDone: Record<CardStepId, boolean> = {
    'create-account': user?.verificationState === 'VERIFIED',
    'choose-card-type': hasCard,
    'top-up-card': wallets.some(({ balance }) => balance?.gt(0)),
    'first-purchase': transactions.some(({ status }) => status === 'CONFIRMED'),
  }
  return CARD_STEPS.map(id => ({ id, isDone: isDone[id] }))
}
