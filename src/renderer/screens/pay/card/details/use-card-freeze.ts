import { useState } from 'react'
import { cardApi } from '#packages/pay/card-api/card-api.slice.ts'
import { trackButtonClicked } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

export type CardFreezeModel = ReturnType<typeof useCardFreeze>

const { updateQueryData } = cardApi.util

/** Freezes the card, or unfreezes it, once the user has confirmed it. */
export function useCardFreeze() {
  const dispatch = useAppDispatch()
  const { data, isLoading } = cardApi.useGetCardStatusQuery()
  const [freezeCard] = cardApi.useFreezeCardMutation()
  const [unfreezeCard] = cardApi.useUnfreezeCardMutation()
  const [confirmState, setState] = useState<'closed' | 'prompt' | 'pending' | 'error'>('closed')
  // The sheet keeps its question while the card changes below it.
  const [asked, ask] = useState<'freeze' | 'unfreeze'>('freeze')
  const isBlocked = data?.status === 'BLOCKED'
  const action = data?.status === 'FROZEN' ? 'unfreeze' : 'freeze'
  const report = (button: string) => void trackButtonClicked({ button, page: 'Card details' })

  return {
    action,
    asked,
    confirmState,
    isBlocked,
    isActionDisabled: isBlocked || isLoading || confirmState === 'pending',
    onOpenConfirm() {
      report(action)
      ask(action)
      setState('prompt')
    },
    onClose: () => setState(now => (now === 'pending' ? now : 'closed')),
    async onConfirm(): Promise<void> {
      report(`confirm ${asked}`)
      setState('pending')
      const change = asked === 'unfreeze' ? unfreezeCard : freezeCard
      const { error } = await change()
      if (!error || asked === 'unfreeze') {
        // Also if the card cannot be read again: a frozen one that can pay would deceive the user. So may
        // one whose unfreezing had no answer.
        const status = asked === 'unfreeze' ? 'ACTIVE' : 'FROZEN'
        dispatch(updateQueryData('getCardStatus', undefined, card => ({ ...card, status })))
      }
      setState(error ? 'error' : 'closed')
    },
  }
}
