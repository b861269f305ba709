import { useEffect, useRef, useState } from 'react'
import { trackButtonClicked } from '#packages/pay/platform-pay-analytics/pay-events.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import { fetchCardPicture } from './fetch-card-picture.ts'

export type RevealStatus = 'idle' | 'loading' | 'revealed' | 'failed'
export type RevealModel = ReturnType<typeof useRevealDigits>

/** Milliseconds that the card takes to turn. */
export const FLIP_TIME = 300

/** The picture has no edge on it. */
export const CARD_COLOR = '#1d1d1f'

const colors = {
  cardBackgroundColor: CARD_COLOR,
  cardTextColor: '#ffffff',
  panBackgroundColor: CARD_COLOR,
  panTextColor: '#ffffff',
}

/** Shows the card's whole number. The page lets go of its picture once the card has turned back. */
export function useRevealDigits() {
  const dispatch = useAppDispatch()
  const [status, setStatus] = useState<RevealStatus>('idle')
  const [imageUrl, setImageUrl] = useState<string>()
  /** The request whose answer is wanted. */
  const current = useRef<AbortController>(undefined)
  const shown = useRef<string>(undefined)

  function release(): void {
    if (shown.current) URL.revokeObjectURL(shown.current)
    shown.current = undefined
    setImageUrl(undefined)
  }
  useEffect(
    () => () => {
      current.current?.abort()
      if (shown.current) URL.revokeObjectURL(shown.current)
    },
    [],
  )

  async function reveal(): Promise<void> {
    if (current.current) return
    const request = new AbortController()
    current.current = request
    void trackButtonClicked({ button: 'view_card_digits', page: 'Card details' })
    release()
    setStatus('loading')
    try {
      const picture = await fetchCardPicture(dispatch, colors, request.signal)
      if (request.signal.aborted) return
      shown.current = URL.createObjectURL(picture)
      setImageUrl(shown.current)
    } catch {
      if (!request.signal.aborted) fail()
    }
  }
  function fail(): void {
    current.current = undefined
    release()
    setStatus('failed')
  }

  return {
    status,
    imageUrl,
    isRevealed: status === 'revealed',
    onReveal: () => void reveal(),
    onHide() {
      current.current?.abort()
      current.current = undefined
      setStatus('idle')
      const hidden = shown.current
      setTimeout(() => {
        if (shown.current === hidden) release()
      }, FLIP_TIME)
    },
    onImageLoad() {
      current.current = undefined
      setStatus('revealed')
    },
    onImageError: fail,
  }
}
