import type { ReactNode } from 'react'

type Props = {
  /** Title and width of each column. */
  columns: readonly (readonly [title: string, width: string])[]
  rows: readonly { key: string; cells: readonly ReactNode[]; isMuted?: boolean }[]
}

/** For identifiers that somebody wants to compare and copy. */
export const PlainTable = ({ columns, rows }: Props) => (
  <table className="w-full table-fixed text-start font-mono body-4 select-text">
    <thead>
      <tr className="text-muted">
        {columns.map(([title, width]) => (
          <th key={title} style={{ width }} className="p-4 text-start font-normal">
            {title}
          </th>
        ))}
      </tr>
    </thead>
    <tbody>
      {rows.map(({ key, cells, isMuted }) => (
        <tr key={key} className={isMuted ? 'text-muted' : ''}>
          {cells.map((cell, index) => (
            <td key={columns[index]?.[0]} className="p-4 align-top wrap-anywhere">
              {cell}
            </td>
          ))}
        </tr>
      ))}
    </tbody>
  </table>
)
