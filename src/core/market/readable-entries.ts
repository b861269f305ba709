import { z } from 'zod'

/** So many entries that all cannot be read are not odd: the service writes in another form. */
const TOO_MANY = 10

/** A list without the entries that cannot be read: an odd one must not hide the others. */
export const readableList = <Value>(entry: z.ZodType<Value>) =>
  z.array(z.unknown()).transform((list, context) => pickReadable(list, entry, context))

/** The same for a table. */
export const readableTable = <Value>(entry: z.ZodType<Value>) => {
  const row: z.ZodType<[string, Value]> = z.tuple([z.string(), entry])
  return z
    .record(z.string(), z.unknown())
    .transform((table, context) =>
      Object.fromEntries(pickReadable(Object.entries(table), row, context)),
    )
}

function pickReadable<Value>(
  entries: readonly unknown[],
  schema: z.ZodType<Value>,
  context: z.RefinementCtx,
): Value[] {
  const readable = entries.flatMap(entry => {
    const { success, data } = schema.safeParse(entry)
    return success ? [data] : []
  })
  if (entries.length >= TOO_MANY && readable.length === 0) context.addIssue('no readable entry')
  return readable
}
