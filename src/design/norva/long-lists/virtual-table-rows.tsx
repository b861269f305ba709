import type { Virtualizer } from '@tanstack/react-virtual'
import type { ReactNode } from 'react'

type Props = {
  virtualizer: Virtualizer<HTMLDivElement, Element>
  /** A row with a key of its own, as high as the virtualizer takes it to be. */
  renderRow(index: number): ReactNode
}

/** The rows in sight of a long table. Blank ones hold the place of the others. */
export function VirtualTableRows({ virtualizer, renderRow }: Props) {
  const rows = virtualizer.getVirtualItems()
  const above = rows[0]?.start ?? 0
  const below = virtualizer.getTotalSize() - (rows.at(-1)?.end ?? 0)
  return (
    <>
      {above > 0 && <Spacer height={above} />}
      {rows.map(({ index }) => renderRow(index))}
      {below > 0 && <Spacer height={below} />}
    </>
  )
}

/** One cell is enough: another one would give room to a column that a narrow window hides. */
const Spacer = ({ height }: { height: number }) => (
  <tr>
    <td style={{ height }} />
  </tr>
)
