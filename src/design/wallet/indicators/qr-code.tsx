import { toCanvas } from 'qrcode'
import { memo, useEffect, useRef } from 'react'
import { log } from '#core/log/log.ts'
import { palette } from '../../palette.ts'

const white = palette.light.constant['050']

export type QRCodeProps = {
  /** The text to encode. */
  data: string
  /** In pixels. */
  size?: number | undefined
}

/** Drawn in the pixels of the screen, without a margin of its own. */
export const QRCode = memo(({ data, size = 200, ...attributes }: QRCodeProps) => {
  const canvas = useRef<HTMLCanvasElement>(null)
  const pixels = size * (window.devicePixelRatio || 1)

  useEffect(() => {
    if (canvas.current) draw(canvas.current, data, { size, pixels })
  }, [data, size, pixels])

  return (
    <canvas
      {...attributes}
      ref={canvas}
      width={pixels}
      height={pixels}
      style={{
        width: size,
        height: size,
        cursor: 'none',
        // Readers need a light edge, which a dark page does not give.
        background: white,
        boxShadow: `0 0 0 ${size / 16}px ${white}`,
      }}
    />
  )
})

type Measures = { size: number; pixels: number }

async function draw(canvas: HTMLCanvasElement, data: string, { size, pixels }: Measures) {
  // A draw that fails must not leave the address that stood there before.
  canvas.getContext('2d')?.clearRect(0, 0, canvas.width, canvas.height)
  if (!data) return
  try {
    await toCanvas(canvas, data, { width: pixels, margin: 0 })
  } catch (error) {
    // Too long for a QR code: the place stays empty.
    log('qr-code', 'cannot be drawn', { length: data.length, error })
  }
  canvas.style.width = canvas.style.height = `${size}px`
}
