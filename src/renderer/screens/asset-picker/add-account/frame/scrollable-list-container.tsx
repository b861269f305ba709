import type { ReactNode } from 'react'

/** Not longer than a quarter: in a low window nothing else would be left. */
const fade = 'linear-gradient(to top, transparent 15px, black min(170px, 25%))'

/** Its content fades out above the buttons. */
export const ScrollableListContainer = ({ children }: { children: ReactNode }) => (
  <div
    className="scrollbar-none flex min-h-0 grow flex-col overflow-y-auto pb-128"
    style={{ maskImage: fade }}
  >
    {children}
  </div>
)
