import { useState } from 'react'
import { updateSettings } from '#renderer/shell/store/settings/settings.slice.ts'
import { useAppDispatch, useAppStore } from '#renderer/shell/store/use-store.ts'
import { findReleaseTour } from './release-tours.ts'
import { markSeen } from './tour.ts'
import { TourDialog } from './tour-dialog.tsx'

/** What a release brings, once: closed halfway, it has been seen as well. */
export function ReleaseTourDialog({ onDone }: { onDone(): void }) {
  const dispatch = useAppDispatch()
  const { getState } = useAppStore()
  const [tour] = useState(() => findReleaseTour(getState()))
  if (!tour) return null
  return (
    <TourDialog
      isOpen
      tour={tour}
      onClose={() => {
        dispatch(updateSettings(markSeen(tour)))
        onDone()
      }}
    />
  )
}
