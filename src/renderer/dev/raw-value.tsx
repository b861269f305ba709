/** A value as it is: text unchanged, everything else as JSON. */
export function RawValue({ title, value }: { title: string; value: unknown }) {
  return (
    <div className="flex min-w-0 flex-col gap-4">
      <span className="body-3 text-muted">{title}</span>
      <pre
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
        tabIndex={0}
        className="max-h-[260px] overflow-auto rounded-sm bg-muted p-12 body-3 whitespace-pre-wrap wrap-anywhere text-base"
      >
        {typeof value === 'string' ? value : JSON.stringify(value, null, 2)}
      </pre>
    </div>
  )
}
