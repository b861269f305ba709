import { z } from 'zod'

// Fields that services write in more than one way.

/** `coerce` alone would make a 0 of null, of an empty text and of blanks. */
const writtenNumber = z.union([z.number(), z.string().trim().min(1)])

/** A whole number of an answer. Where a JavaScript number would lose digits, services write a text. */
export const exactNumber = writtenNumber.pipe(z.coerce.bigint())

/** A height or a time. */
export const plainNumber = writtenNumber.pipe(z.coerce.number())

/** An empty one may be null, or missing. */
export const listOf = <Schema extends z.ZodType>(item: Schema) =>
  z
    .array(item)
    .nullish()
    .transform(list => list ?? [])
