import type { Sparkline } from '#core/market/sparkline.ts'
import { cn } from '#design/norva/foundations/class-names.ts'

/** The last seven days in one line. */
export const SparklineDrawing = ({ sparkline }: { sparkline: Sparkline }) => (
  <svg
    aria-hidden="true"
    viewBox={sparkline.viewBox}
    preserveAspectRatio="none"
    className={cn(
      'h-32 w-96 overflow-visible',
      sparkline.isPositive ? 'text-success' : 'text-error',
    )}
  >
    <path
      d={sparkline.path}
      fill="none"
      stroke="currentColor"
      strokeWidth={1.5}
      strokeLinejoin="round"
      vectorEffect="non-scaling-stroke"
    />
  </svg>
)
