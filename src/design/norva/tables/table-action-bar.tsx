import { createPart } from '../surfaces/create-part.ts'

/** Search, filters and buttons above a table. */
export const TableActionBar = createPart('div', 'flex items-center gap-8 py-12')
export const TableActionBarLeading = createPart('div', 'flex items-center gap-8')
export const TableActionBarTrailing = createPart('div', 'ms-auto flex items-center gap-8')
