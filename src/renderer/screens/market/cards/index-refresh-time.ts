/** The indexes are worked out a few times a day. */
export const INDEX_REFRESH_TIME = 15 * 60_000
