import type { ReactNode } from 'react'
import { Check } from '../../norva/icons/icon-set.tsx'
import { StatusContent } from '../../norva/status/status-content.tsx'

export type SuccessDisplayProps = {
  title?: ReactNode
  description?: ReactNode
}

/** How a flow ends well. */
export const SuccessDisplay = ({ title, description }: SuccessDisplayProps) => (
  <StatusContent
    role="status"
    preset="spot"
    size="hug"
    className="py-24 select-text"
    spotProps={{ icon: Check, appearance: 'success' }}
    title={title}
    description={description}
  />
)
