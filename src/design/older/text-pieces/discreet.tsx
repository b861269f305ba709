import type { ReactNode } from 'react'
import { useDiscreetMode } from '../../host/host.ts'

export type DiscreetProps = { children?: ReactNode; replace?: ReactNode }

/** Hides an amount while the user wants amounts hidden. */
export const Discreet = ({ children, replace = '***' }: DiscreetProps) =>
  useDiscreetMode() ? replace : children
