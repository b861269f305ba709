import type { ReactNode } from 'react'
import { OpDetailsData, OpDetailsSection, OpDetailsTitle } from './op-details-styles.tsx'

export const DetailsRow = ({ label, children }: { label: ReactNode; children: ReactNode }) => (
  <OpDetailsSection>
    <OpDetailsTitle>{label}</OpDetailsTitle>
    <OpDetailsData>{children}</OpDetailsData>
  </OpDetailsSection>
)
