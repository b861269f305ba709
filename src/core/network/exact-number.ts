import { z } from 'zod'

/** A whole number of an answer. Where a JavaScript number would lose digits, services write a text. */
export const exactNumber = z.union([z.number(), z.string().min(1)]).pipe(z.coerce.bigint())
