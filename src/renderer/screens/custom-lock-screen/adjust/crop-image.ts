import type { CroppedImage } from '../picture-steps.ts'
import { createCanvas, degreesToRadians, getRotatedSize } from '../preview/picture-canvas.ts'

/** In pixels of the turned picture. */
export type CropArea = { x: number; y: number; width: number; height: number }

type Crop = {
  picture: HTMLImageElement | null
  targetDimensions: { width: number; height: number }
  area: CropArea
  /** Quarter turns; those against the clock are negative. */
  rotationIncrements: number
}

/** Draws only what is wanted: the whole of a large picture would take seconds. */
export async function cropImage(crop: Crop): Promise<CroppedImage> {
  const { picture, targetDimensions, area, rotationIncrements } = crop
  if (!picture) throw new Error('imageRef.current is nullish')
  await picture.decode()
  const { canvas, context } = createCanvas(targetDimensions)
  if (!context) throw new Error('Context "ctx" is null')

  const { width, height } = targetDimensions
  const natural = { width: picture.naturalWidth, height: picture.naturalHeight }
  const degrees = 90 * rotationIncrements
  const turned = getRotatedSize(natural, degrees)
  // What is transparent would turn black.
  context.fillStyle = 'white'
  context.fillRect(0, 0, width, height)
  context.imageSmoothingQuality = 'high'
  context.scale(width / area.width, height / area.height)
  context.translate(turned.width / 2 - area.x, turned.height / 2 - area.y)
  context.rotate(degreesToRadians(degrees))
  context.drawImage(picture, -natural.width / 2, -natural.height / 2)
  return { imageBase64DataUri: canvas.toDataURL(), width, height }
}
