import { useState } from 'react'
import { useNavigate } from 'react-router'
import { getCurrencyFamily } from '#core/coin-modules/supported-currencies.ts'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { reorderCardWallets } from '#packages/pay/flow-pay-card/card-wallets.ts'
import { trackDebitOrderChanged } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useOpenSendFlow } from '#renderer/screens/send/entry/opening/use-open-send-flow.ts'
import { useNewSendFlowFeature } from '#renderer/screens/send/flow/use-new-send-flow-feature.ts'
import { makeBackPathState } from '#renderer/shell/routes/back-path.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import type { CardWalletsModel, ValuedCardWallet } from './use-card-wallets.ts'

export type CardAssetsModel = ReturnType<typeof useCardAssets>

/** The coins behind the card: their details, and the order in which they pay. */
export function useCardAssets({ wallets, ...query }: CardWalletsModel) {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const { openSend } = useOpenSendFlow()
  const { isEnabledForFamily } = useNewSendFlowFeature()
  const [dialog, setDialog] = useState<'details' | 'withdraw' | 'manage'>()
  const [selectedId, select] = useState<string>()
  const [order, saveOrder] = useState<{ ids: string[]; movedId: string }>()
  const [hasOrderFailed, setOrderFailed] = useState(false)

  const shown = order
    ? wallets.toSorted((a, b) => order.ids.indexOf(a.id) - order.ids.indexOf(b.id))
    : wallets

  function findStatus(): 'loading' | 'error' | 'empty' | 'ready' {
    if (query.isLoading) return 'loading'
    if (query.isError) return 'error'
    return wallets.length > 0 ? 'ready' : 'empty'
  }

  /** Only where all that the coins need to arrive can be handed on. */
  function canTopUp({ isComplete, talisoCurrency, addressMemo }: ValuedCardWallet): boolean {
    if (!isComplete || !talisoCurrency) return false
    if (!addressMemo) return true
    if (talisoCurrency.type === 'TokenCurrency') return false
    return isEnabledForFamily(getCurrencyFamily(talisoCurrency), talisoCurrency.id)
  }

  async function move(id: string, index: number): Promise<void> {
    const entries = reorderCardWallets(wallets, id, index)
    if (!entries) return
    const ids = wallets.map(wallet => wallet.id).filter(one => one !== id)
    ids.splice(index, 0, id)
    saveOrder({ ids, movedId: id })
    setOrderFailed(false)
    const { initiate } = cardApi.endpoints.updateCardLinkedWalletsPriority
    try {
      await dispatch(initiate({ wallets: entries })).unwrap()
      void trackDebitOrderChanged({ page: 'Pay' })
      await query.refetchOrder()
    } catch {
      setOrderFailed(true)
    }
    // What the issuer says holds from here on.
    saveOrder(undefined)
  }

  return {
    status: findStatus(),
    wallets: shown,
    dialog,
    selected: wallets.find(({ id }) => id === selectedId),
    retry: query.refetch,
    canTopUp,
    topUp({ address, addressMemo, talisoId }: ValuedCardWallet): void {
      setDialog(undefined)
      openSend({ recipient: address, memo: addressMemo, currencyIds: talisoId ? [talisoId] : [] })
    },
    openDetails({ id }: Pick<ValuedCardWallet, 'id'>): void {
      select(id)
      setDialog('details')
    },
    openDialog(id: typeof dialog): void {
      setOrderFailed(false)
      setDialog(id)
    },
    close: () => setDialog(undefined),
    showHistory({ currency }: ValuedCardWallet): void {
      const query = new URLSearchParams({ tab: 'card', cardAsset: currency })
      void navigate(`/history?${query}`, makeBackPathState('historyBackPath', '/paytab'))
    },
    order: {
      canChange: wallets.length > 1 && wallets.every(({ addressId }) => addressId),
      movedId: order?.movedId,
      hasFailed: hasOrderFailed,
      move: (id: string, index: number) => void move(id, index),
    },
  }
}
