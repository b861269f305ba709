/** Stands for whoever the user has not named yet; nothing is ever sent there. */
export const STACKS_ESTIMATION_RECIPIENT = 'SP3KS7VMY2ZNE6SB88PHR4SKRK2EEPHS8N8MCCBR9'
