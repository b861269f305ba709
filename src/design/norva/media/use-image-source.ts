import { useEffect, useState } from 'react'

type ImageSource = {
  /** Nothing when there is no picture or when it cannot be had. */
  source: string | undefined
  onError(): void
}

/** A picture that failed is tried again when the network is back, and when `src` changes. */
export function useImageSource(src: string | undefined): ImageSource {
  const [failed, setFailed] = useState<string>()
  const hasFailed = failed !== undefined
  if (hasFailed && failed !== src) setFailed(undefined)

  useEffect(() => {
    if (!hasFailed) return
    const retry = () => setFailed(undefined)
    addEventListener('online', retry)
    return () => removeEventListener('online', retry)
  }, [hasFailed])

  return { source: src && src !== failed ? src : undefined, onError: () => setFailed(src) }
}
