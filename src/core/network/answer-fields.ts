import { z } from 'zod'

// Fields that services write in more than one way.

/** A whole number of an answer. Where a JavaScript number would lose digits, services write a text. */
export const exactNumber = z.union([z.number(), z.string().min(1)]).pipe(z.coerce.bigint())

/** A height or a time. `coerce` alone would make a 0 of null. */
export const plainNumber = z.union([z.number(), z.string().min(1)]).pipe(z.coerce.number())

/** An empty one may be null, or missing. */
export const listOf = <Schema extends z.ZodType>(item: Schema) =>
  z
    .array(item)
    .nullish()
    .transform(list => list ?? [])
