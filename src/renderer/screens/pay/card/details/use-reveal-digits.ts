import { useEffect, useRef, useState } from 'react'
import { network } from '#core/network/network.ts'
import { trackButtonClicked } from '#packages/features/platform-pay-analytics/pay-events.ts'
import { cardApi } from '#packages/shared/card-api/card-api.slice.ts'
import { CHANGE_TIMEOUT } from '#packages/shared/card-api/card-requests.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'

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

/**
 * Shows the card's whole number. Its picture comes as bytes: under its own address, the browser would
 * keep it on the disk. The page lets go of it once the card has turned back.
 */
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
      const { initiate } = cardApi.endpoints.createCardDetailsToken
      const answer = await dispatch(initiate(colors, { track: false })).unwrap()
      const { data, headers } = await network<Uint8Array<ArrayBuffer>>({
        url: answer.imageUrl,
        asBytes: true,
        timeout: CHANGE_TIMEOUT,
        signal: request.signal,
      })
      if (request.signal.aborted) return
      const type = headers.get('Content-Type') ?? 'image/png'
      shown.current = URL.createObjectURL(new Blob([data], { type }))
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
