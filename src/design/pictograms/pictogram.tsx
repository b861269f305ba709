import type { SVGProps } from 'react'

/** Drawn on 16 by 16 units: the lines alone, or lines and filled parts. */
export type Pictogram = string | { line?: string; solid: string }

type PictogramPathsProps = SVGProps<SVGPathElement> & { pictogram: Pictogram }

/** The paths in the current colour; the attributes go to the lines. */
export function PictogramPaths({ pictogram, ...attributes }: PictogramPathsProps) {
  const { line, solid } =
    typeof pictogram === 'string' ? { line: pictogram, solid: undefined } : pictogram
  return (
    <>
      {solid && <path d={solid} fill="currentColor" fillRule="evenodd" />}
      {line && (
        <path
          d={line}
          stroke="currentColor"
          strokeLinecap="round"
          strokeLinejoin="round"
          {...attributes}
        />
      )}
    </>
  )
}
