/**
 * Milliseconds. All test files run at once, perhaps on a machine that others use too: what a test waits
 * for may take its time.
 */
export const PATIENCE = 150_000
