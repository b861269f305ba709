import { BigNumber } from '#core/amounts/big-number.ts'
import type { CryptoCurrency, TokenCurrency } from '#core/currencies/currency.ts'
import type { CardLinkedWallet } from '#packages/pay/card-api/card-api.slice.ts'
import type { InternalWallet } from '#packages/pay/card-api/card-protocol.ts'

export type CardCurrency = CryptoCurrency | TokenCurrency

/** Coins that lie with the issuer and pay what the card pays. */
export type CardWallet = CardLinkedWallet & {
  /** The issuer has told the rest of it. If not, nobody knows whether coins need a memo to arrive. */
  isComplete: boolean
  /** Without it, the order cannot be saved. */
  addressId: string | undefined
  /** Coins that are sent without it may be lost. */
  addressMemo: string | undefined
  balance: BigNumber | undefined
  /** Missing where the wallet does not know it. */
  talisoCurrency: CardCurrency | undefined
}

/** In the order in which they are debited. */
export function joinCardWallets(
  linked: readonly CardLinkedWallet[],
  internal: readonly InternalWallet[],
  currencies: Readonly<Record<string, CardCurrency | undefined>> = {},
): CardWallet[] {
  const byId = new Map(internal.map(wallet => [wallet.id, wallet]))
  return linked
    .toSorted((a, b) => a.priority - b.priority)
    .map(wallet => {
      const record = byId.get(wallet.id)
      const { addressId, addressMemo, balance } = record ?? {}
      return {
        ...wallet,
        isComplete: record !== undefined,
        addressId: addressId ?? undefined,
        addressMemo: addressMemo || undefined,
        balance: readAmount(balance),
        talisoCurrency: wallet.talisoId ? currencies[wallet.talisoId] : undefined,
      }
    })
}

function readAmount(text: string | null | undefined): BigNumber | undefined {
  const amount = new BigNumber(text || Number.NaN)
  return amount.isFinite() ? amount : undefined
}

/** Moves one wallet. Nothing when the order cannot be saved whole. */
export function reorderCardWallets(
  wallets: readonly CardWallet[],
  id: string,
  index: number,
): { addressId: string; priority: number }[] | undefined {
  const moved = wallets.find(wallet => wallet.id === id)
  const order = wallets.filter(wallet => wallet !== moved)
  if (moved) order.splice(index, 0, moved)
  const entries = order.flatMap(({ addressId }, priority) =>
    addressId ? { addressId, priority } : [],
  )
  return moved && entries.length === wallets.length ? entries : undefined
}
