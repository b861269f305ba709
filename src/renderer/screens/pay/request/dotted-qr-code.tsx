import { type ReactNode, useEffect, useRef } from 'react'
import { log } from '#core/log/log.ts'
import { tokens } from '#design/norva/tokens/tokens.ts'
import { drawDottedQrCode } from './draw-dotted-qr-code.ts'

// In both schemes: few readers try light codes on a dark ground.
const { '050': white = '', '950': dark = '' } = tokens.colors.light.constant ?? {}

type Props = {
  value: string
  /** In pixels, without the margin. */
  size?: number
  /** A logo. */
  centerContent?: ReactNode
  testID?: string
}

export function DottedQrCode({ value, size = 200, centerContent, testID }: Props) {
  const canvas = useRef<HTMLCanvasElement>(null)
  // The picture that is saved of it is twice as large.
  const ratio = Math.max(2, window.devicePixelRatio || 1)
  const hasHole = Boolean(centerContent)
  useEffect(() => {
    const context = canvas.current?.getContext('2d')
    if (!context) return
    context.setTransform(ratio, 0, 0, ratio, 0, 0)
    try {
      drawDottedQrCode(context, { text: value, size, color: dark, hasHole })
    } catch (error) {
      // Too long for a QR code. The address stands below it.
      context.clearRect(0, 0, size, size)
      log('qr-code', 'cannot be drawn', { length: value.length, error })
    }
  }, [value, size, ratio, hasHole])
  return (
    <div
      data-testid={testID}
      className="relative flex items-center justify-center rounded-lg p-16"
      style={{ background: white }}
    >
      <canvas
        ref={canvas}
        width={ratio * size}
        height={ratio * size}
        style={{ width: size, height: size }}
      />
      {centerContent && (
        <div className="absolute inset-0 flex items-center justify-center">{centerContent}</div>
      )}
    </div>
  )
}
