import { type PointerEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import type { ScreenInput } from './screen-capture.ts'

type Point = { x: number; y: number }

/** The screenshot. A touch is released where it began: a drag moves nothing. */
export function DeviceScreenImage({
  src,
  onTouch,
}: {
  src: string
  onTouch?: ScreenInput['touch'] | undefined
}) {
  const touched = useRef<Point>(undefined)
  const [unreadable, setUnreadable] = useState('')

  function press(event: PointerEvent<HTMLImageElement>) {
    if (!onTouch || touched.current || event.button !== 0) return
    const point = findTouchedPixel(event.currentTarget, event.clientX, event.clientY)
    if (!point) return
    event.currentTarget.setPointerCapture(event.pointerId)
    touched.current = point
    void onTouch(point.x, point.y, 'press')
  }

  function release() {
    const point = touched.current
    touched.current = undefined
    if (point) void onTouch?.(point.x, point.y, 'release')
  }
  const releaseAtEnd = useEffectEvent(release)
  useEffect(() => () => releaseAtEnd(), [])

  if (unreadable === src) {
    return (
      <p
        data-testid="text_device-screen-undecodable"
        className="p-16 text-center body-3 text-error"
      >
        Screenshot could not be decoded
      </p>
    )
  }
  return (
    <img
      src={src}
      alt="Device screen"
      data-testid="image_device-screen"
      draggable={false}
      onError={() => setUnreadable(src)}
      onPointerDown={press}
      onPointerUp={release}
      onPointerCancel={release}
      className={`w-full touch-none rounded-sm bg-black outline-1 outline-muted select-none [image-rendering:pixelated] ${onTouch ? 'cursor-pointer' : ''}`}
    />
  )
}

/** In pixels of the picture itself, however large it is drawn. */
export function findTouchedPixel(
  image: Pick<HTMLImageElement, 'naturalWidth' | 'naturalHeight' | 'getBoundingClientRect'>,
  clientX: number,
  clientY: number,
): Point | undefined {
  const { naturalWidth, naturalHeight } = image
  const { left, top, width, height } = image.getBoundingClientRect()
  if (!naturalWidth || !naturalHeight || !width || !height) return undefined
  const scale = (offset: number, shown: number, natural: number) =>
    Math.min(natural - 1, Math.max(0, Math.round((offset / shown) * natural)))
  return {
    x: scale(clientX - left, width, naturalWidth),
    y: scale(clientY - top, height, naturalHeight),
  }
}
