// Unverified: no document tells what a token's program looks like. It is taken for a copy of the chain's
// own one: the same functions with the same arguments (a record where one is spent, then recipient and
// amount), public balances under the same name, and records that say what they are worth as `amount`.
// Names such as "transfer_token_public_to_private" cannot be meant: the chain allows 31 letters.

/** In which the program counts. */
export const TOKEN_NUMBER = 'u128'

/** Where it keeps what everybody can see. */
export const TOKEN_BALANCES = 'account'
