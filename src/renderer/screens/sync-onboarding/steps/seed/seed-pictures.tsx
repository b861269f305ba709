const lines = Array.from({ length: 24 }, (_, index) => index)

/** The sheet for the words of a recovery phrase, with the first ones written. */
export const SeedSheetPicture = () => (
  <svg aria-hidden viewBox="0 0 300 220" height={220} className="self-center" fill="none">
    <rect x={50} y={6} width={200} height={208} rx={10} className="fill-muted stroke-muted" />
    {lines.map(index => {
      const x = index < 12 ? 68 : 158
      const y = 28 + (index % 12) * 15.5
      return (
        <g key={index} stroke="currentColor" strokeLinecap="round">
          <circle cx={x} cy={y} r={1.5} opacity={0.5} />
          <path d={`M${x + 10} ${y}h60`} opacity={0.2} />
          {index < 5 && (
            <path d={`M${x + 12} ${y - 4}h${30 + ((index * 17) % 25)}`} strokeWidth={4} />
          )}
        </g>
      )
    })}
  </svg>
)

/** A card that is held to the device. */
export const BackupCardAnimation = () => (
  <svg aria-hidden viewBox="0 0 200 108" height={108} className="self-center" fill="none">
    <rect x={110} y={4} width={64} height={100} rx={8} className="fill-muted" />
    <rect x={116} y={10} width={52} height={88} rx={4} stroke="currentColor" opacity={0.4} />
    <g stroke="currentColor" strokeWidth={2}>
      <animateTransform
        attributeName="transform"
        type="translate"
        values="0 0; 50 0; 50 0; 0 0"
        keyTimes="0; 0.35; 0.75; 1"
        dur="3s"
        repeatCount="indefinite"
      />
      <rect x={20} y={36} width={64} height={42} rx={5} className="fill-surface" />
      <path d="M28 48h12M28 66h28" strokeLinecap="round" />
    </g>
  </svg>
)
