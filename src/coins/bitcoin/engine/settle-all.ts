/**
 * As `Promise.all`, but a failure waits for the others to end: they still write where the next try
 * goes on.
 */
export async function settleAll<Work extends readonly unknown[] | []>(work: Work) {
  await Promise.allSettled(work)
  return Promise.all(work)
}
