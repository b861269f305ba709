/** Stands for whoever the user has not named yet; nothing is ever sent there. */
export const FILECOIN_ESTIMATION_RECIPIENT = 'f1qode47ievxlxzk6z2viuovedabmn3tq6t57uqhq'
