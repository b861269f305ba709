import { useEffect } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { openGenericAwarenessModal } from '#renderer/shell/content-cards/awareness-modal.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

/** A link such as `talisowallet://portfolio?campaign=spring` opens the campaign's card. */
export function useLinkedCampaign(): void {
  const dispatch = useAppDispatch()
  const navigate = useNavigate()
  const { search, state } = useLocation()
  useEffect(() => {
    const query = new URLSearchParams(search)
    const campaignId = query.get('campaign')
    if (!campaignId) return
    dispatch(openGenericAwarenessModal({ campaignId }))
    // Or it would come again with "Back".
    query.delete('campaign')
    void navigate({ search: query.toString() }, { replace: true, state })
  }, [dispatch, navigate, search, state])
}
