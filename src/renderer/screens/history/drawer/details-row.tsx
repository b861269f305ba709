import type { ReactNode } from 'react'
import { OpDetailsData, OpDetailsSection } from './op-details-styles.tsx'

export const DetailsRow = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <OpDetailsSection>
    <DetailsLabel>{label}</DetailsLabel>
    <OpDetailsData color="neutral.c100">
      <div className="body-2">{children}</div>
    </OpDetailsData>
  </OpDetailsSection>
)

export const DetailsLabel = ({ children }: { children: ReactNode }) => (
  <span className="shrink-0 py-6 body-2 text-muted">{children}</span>
)
