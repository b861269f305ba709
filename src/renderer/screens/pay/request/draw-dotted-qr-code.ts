import { create, type QRCode } from 'qrcode'

const FINDER = 7

type Drawing = {
  text: string
  /** In the units of the context. */
  size: number
  color: string
  /** Leaves the middle free, for a logo. The rest of the code still tells the whole text. */
  hasHole: boolean
}

/** Dots in place of squares. It has no margin: readers need a light one around it. */
export function drawDottedQrCode(context: CanvasRenderingContext2D, drawing: Drawing): void {
  const { text, size, color, hasHole } = drawing
  const { modules } = create(text, { errorCorrectionLevel: 'H' })
  const count = modules.size
  const module = size / count
  context.clearRect(0, 0, size, size)
  context.fillStyle = color
  context.strokeStyle = color
  for (const { row, column } of listDots(modules, hasHole ? getHoleWidth(count) : 0)) {
    context.beginPath()
    context.arc((column + 0.5) * module, (row + 0.5) * module, 0.42 * module, 0, 2 * Math.PI)
    context.fill()
  }
  const far = (count - FINDER) * module
  drawFinder(context, 0, 0, module)
  drawFinder(context, far, 0, module)
  drawFinder(context, 0, far, module)
}

/** In modules. As odd or even as the code, so that the hole is right in the middle. */
function getHoleWidth(count: number): number {
  const width = Math.round(0.32 * count)
  return width % 2 === count % 2 ? width : width + 1
}

function listDots(modules: QRCode['modules'], holeWidth: number) {
  const { size } = modules
  const indexes = Array.from({ length: size }, (_, index) => index)
  const holeStart = (size - holeWidth) / 2
  const isInHole = (index: number) => index >= holeStart && index < holeStart + holeWidth
  const isFirst = (index: number) => index < FINDER
  const isLast = (index: number) => index >= size - FINDER
  const isFree = (row: number, column: number) =>
    (isInHole(row) && isInHole(column)) ||
    (isFirst(row) && (isFirst(column) || isLast(column))) ||
    (isLast(row) && isFirst(column))
  return indexes.flatMap(row =>
    indexes
      .filter(column => modules.get(row, column) && !isFree(row, column))
      .map(column => ({ row, column })),
  )
}

function drawFinder(context: CanvasRenderingContext2D, x: number, y: number, module: number) {
  context.lineWidth = module
  context.beginPath()
  context.roundRect(x + module / 2, y + module / 2, 6 * module, 6 * module, 2 * module)
  context.stroke()
  context.beginPath()
  context.roundRect(x + 2 * module, y + 2 * module, 3 * module, 3 * module, module)
  context.fill()
}
