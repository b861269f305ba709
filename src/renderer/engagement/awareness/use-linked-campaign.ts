import { useEffect } from 'react'
import { useLocation } from 'react-router'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** A link such as `talisowallet://portfolio?campaign=spring` opens the campaign's card. */
export function useLinkedCampaign(): void {
  const dispatch = useAppDispatch()
  const { search, key } = useLocation()
  // biome-ignore lint/correctness/useExhaustiveDependencies: the same link may come again
  useEffect(() => {
    const campaignId = new URLSearchParams(search).get('campaign')
    if (campaignId) dispatch(openGenericAwarenessModal({ campaignId }))
  }, [dispatch, search, key])
}
