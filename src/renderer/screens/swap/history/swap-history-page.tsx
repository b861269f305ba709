import { useEffect, useEffectEvent, useRef } from 'react'
import { useLocation } from 'react-router'
import { TrackPage } from '#core/analytics/track-components.tsx'
import { useTranslation } from '#core/display/use-translation.ts'
import { Exchange } from '#design/norva/icons/icon-set.tsx'
import { Skeleton } from '#design/norva/media/skeleton.tsx'
import { MessagePage } from '#design/norva/status/message-page.tsx'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import type { SwapHistoryDay } from '#exchange/swap-service/swap-history.ts'
import { openDialogWithData } from '#renderer/shell/store/dialogs.slice.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { OperationDayHeader } from './operation-day-header.tsx'
import { SwapHistoryRow } from './swap-history-row.tsx'
import { useSwapHistory } from './use-swap-history.ts'

export function SwapHistoryPage() {
  const days = useSwapHistory()
  const dispatch = useAppDispatch()
  const open = ({ swapId, provider }: { swapId: string; provider: string }) =>
    void dispatch(openDialogWithData({ id: 'SWAP_TRANSACTION_STATUS', data: { swapId, provider } }))
  useSwapOfRoute(days, open)
  return (
    <>
      <TrackPage category="Swap" name="Device History" />
      <SwapHistory days={days} onOpen={open} />
    </>
  )
}

type Swap = SwapHistoryDay['data'][number]
type Props = { days: SwapHistoryDay[] | undefined; onOpen(swap: Swap): void }

function SwapHistory({ days, onOpen }: Props) {
  const { t } = useTranslation()
  if (!days) return <Skeleton component="list-item" />
  if (days.length === 0) {
    return (
      <MessagePage
        icon={Exchange}
        title={t('swap2.history.empty.title')}
        description={t('swap2.history.empty.description')}
      />
    )
  }
  return (
    <div className="flex flex-col gap-24">
      <Banner appearance="info" title={t('swap2.history.disclaimer')} />
      {days.map(({ day, data }) => (
        <section key={day.getTime()} className="flex flex-col gap-8">
          <OperationDayHeader date={day} />
          {data.map(swap => (
            <SwapHistoryRow key={swap.swapId} swap={swap} onOpen={() => onOpen(swap)} />
          ))}
        </section>
      ))}
    </div>
  )
}

/** Opens the swap that the way here has named, once. */
function useSwapOfRoute(days: SwapHistoryDay[] | undefined, open: (swap: Swap) => void) {
  const { state } = useLocation()
  const wanted: unknown = state?.swapId
  const opened = useRef<unknown>(undefined)
  const openWanted = useEffectEvent((swap: Swap) => {
    if (opened.current === wanted) return
    opened.current = wanted
    open(swap)
  })
  useEffect(() => {
    const swap = days?.flatMap(({ data }) => data).find(({ swapId }) => swapId === wanted)
    if (swap) openWanted(swap)
  }, [days, wanted])
}
