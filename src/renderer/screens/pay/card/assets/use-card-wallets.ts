import { useMemo } from 'react'
import type { BigNumber } from '#core/amounts/big-number.ts'
import { useAskedAgain } from '#core/async/use-asked-again.ts'
import { useCalculateCountervalueCallback } from '#core/countervalues/use-countervalues.tsx'
import { useAssets } from '#core/crypto-assets/use-assets.ts'
import { tryPausedServices } from '#core/network/service-pauses.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import {
  type CardCurrency,
  type CardWallet,
  joinCardWallets,
} from '#packages/pay/flow-pay-card/card-wallets.ts'
import { useIsPayCardSignedIn } from '#renderer/screens/card-pieces/session/pay-card-auth.slice.ts'
import { counterValueCurrencySelector } from '#renderer/shell/store/settings/settings-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { useExtraTrackingPairs } from '#renderer/shell/sync/use-extra-tracking-pairs.ts'

export type CardWalletsModel = ReturnType<typeof useCardLinkedWallets>
export type ValuedCardWallet = CardWallet & {
  /** In the smallest unit of the user's money. Missing without a price or a balance. */
  countervalue: BigNumber | undefined
}

/** What pays for the card, and what it is worth. */
export function useCardLinkedWallets() {
  const skip = !useIsPayCardSignedIn()
  const options = { skip, refetchOnMountOrArgChange: true }
  const linked = useAskedAgain(cardApi.useGetCardLinkedWalletsQuery(undefined, options))
  const internal = useAskedAgain(cardApi.useGetInternalWalletsQuery(undefined, options))
  const currencies = useAssets((linked.currentData ?? []).flatMap(({ talisoId }) => talisoId ?? []))
  const wallets = useMemo(
    () => joinCardWallets(linked.currentData ?? [], internal.currentData ?? [], currencies),
    [linked.currentData, internal.currentData, currencies],
  )

  const to = useAppSelector(counterValueCurrencySelector)
  useExtraTrackingPairs(
    useMemo(() => Object.values(currencies), [currencies]),
    to,
  )
  const toMoney = useCalculateCountervalueCallback({ to })
  const valued = wallets.map(
    (wallet): ValuedCardWallet => ({ ...wallet, countervalue: convertBalance(wallet, toMoney) }),
  )

  const hasFailed = linked.isError || internal.isError
  const isKnown = linked.currentData !== undefined && internal.currentData !== undefined
  return {
    wallets: valued,
    isLoading: linked.isLoading || internal.isLoading,
    isFetching: linked.isFetching || internal.isFetching,
    isError: hasFailed && !isKnown,
    /** The issuer has told them, and now does not answer. */
    isOutdated: hasFailed && isKnown,
    refetchOrder: async () => void (skip || (await linked.refetch())),
    refetch() {
      if (skip) return
      tryPausedServices()
      void linked.refetch()
      void internal.refetch()
    },
  }
}

/** Nothing where one part is missing: the rest would be taken for the whole. */
export function sumUpWallets(wallets: readonly ValuedCardWallet[]): number | undefined {
  const values = wallets.flatMap(({ countervalue }) => countervalue ?? [])
  if (values.length < wallets.length) return undefined
  return values.reduce((sum, value) => sum + value.toNumber(), 0)
}

function convertBalance(
  { balance, talisoCurrency }: CardWallet,
  toMoney: (from: CardCurrency, amount: BigNumber) => BigNumber | undefined,
): BigNumber | undefined {
  if (balance?.isZero()) return balance
  if (!balance || !talisoCurrency) return undefined
  return toMoney(talisoCurrency, balance.shiftedBy(talisoCurrency.units[0].magnitude))
}
