type Props = { steps: readonly { key: string; label: string }[]; currentIndex: number }

/** For two steps or more. */
export function TutorialProgressBar({ steps, currentIndex }: Props) {
  const share = Number(((currentIndex / (steps.length - 1)) * 100).toFixed(2))
  const label = steps[currentIndex]?.label ?? ''
  return (
    <div
      role="progressbar"
      aria-valuemin={1}
      aria-valuemax={steps.length}
      aria-valuenow={currentIndex + 1}
      aria-label={label}
      aria-valuetext={label}
      className="flex items-center gap-12"
    >
      {share > 0 && <Bar share={share} className="bg-active" />}
      <span className="flex shrink-0 items-center gap-8 body-3-semi-bold">
        <span className="flex size-24 items-center justify-center rounded-full bg-active text-on-accent tabular-nums">
          {currentIndex + 1}
        </span>
        {label.toUpperCase()}
      </span>
      {share < 100 && <Bar share={100 - share} className="bg-muted" />}
    </div>
  )
}

const Bar = ({ share, className }: { share: number; className: string }) => (
  <span
    style={{ flexGrow: share }}
    className={`h-4 basis-0 rounded-full transition-[flex-grow] duration-200 motion-reduce:transition-none ${className}`}
  />
)
