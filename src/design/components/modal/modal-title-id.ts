import { createContext } from 'react'

/** The element id by which the modal's frame finds its name. */
export const ModalTitleId = createContext<string | undefined>(undefined)
