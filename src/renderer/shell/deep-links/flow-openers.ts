import { createContext } from 'react'
import type { AccountActionContext } from './open-account-action.ts'

export type FlowOpeners = Omit<AccountActionContext, 'dispatch' | 'accounts'>

/** Supplied by the rooms of the flows. Until then, links that ask to send or receive open nothing. */
export const FlowOpenersContext = createContext<FlowOpeners | undefined>(undefined)
