type Props = { text: string; baseline: string }

/** Marks the lines that the other text lacks. */
export function LineDifferences({ text, baseline }: Props) {
  const [own, others] = [text.split('\n'), baseline.split('\n')]
  const gone = others.filter(line => !own.includes(line))
  return (
    <pre className="rounded-sm bg-muted p-12 body-3 whitespace-pre-wrap wrap-anywhere">
      {gone.map((line, place) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
        <del key={place} className="block bg-error-transparent text-error no-underline">
          - {line}
        </del>
      ))}
      {own.map((line, place) =>
        others.includes(line) ? (
          // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
          <span key={place} className="block">
            {'  '}
            {line}
          </span>
        ) : (
          // biome-ignore lint/suspicious/noArrayIndexKey: a line is its place
          <ins key={place} className="block bg-success-transparent text-success no-underline">
            + {line}
          </ins>
        ),
      )}
    </pre>
  )
}
