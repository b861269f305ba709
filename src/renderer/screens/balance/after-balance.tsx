import { type ReactNode, useDeferredValue } from 'react'

/**
 * A long history must not hold up the balance: it comes once the page is there. So does all that
 * stands below it, or it would jump down.
 */
export const AfterBalance = ({ children }: { children: ReactNode }) =>
  useDeferredValue(true, false) && children
