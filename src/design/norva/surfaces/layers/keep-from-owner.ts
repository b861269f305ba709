import type { SyntheticEvent } from 'react'

/**
 * React also hands the events of a layer to the element that owns it, which may be a row or a card
 * that can be clicked.
 */
export const keepFromOwner = (event: SyntheticEvent): void => event.stopPropagation()
