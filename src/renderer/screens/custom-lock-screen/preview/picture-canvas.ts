type Size = { width: number; height: number }

/** As large as the picture, when there is one. */
export function createCanvas(picture?: Size): {
  canvas: HTMLCanvasElement
  context: CanvasRenderingContext2D | null
} {
  const canvas = document.createElement('canvas')
  if (picture) Object.assign(canvas, { width: picture.width, height: picture.height })
  return { canvas, context: canvas.getContext('2d') }
}

export const degreesToRadians = (degrees: number) => (degrees * Math.PI) / 180

/** Of the box around the turned rectangle. */
export function getRotatedSize({ width, height }: Size, degrees: number): Size {
  const angle = degreesToRadians(degrees)
  const [cos, sin] = [Math.abs(Math.cos(angle)), Math.abs(Math.sin(angle))]
  return { width: cos * width + sin * height, height: sin * width + cos * height }
}
