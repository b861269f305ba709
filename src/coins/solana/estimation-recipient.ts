/** Stands for whoever the user has not named yet; nothing is ever sent there. */
export const SOLANA_ESTIMATION_RECIPIENT = 'GjJyeC1r2RgkuoCWMyPYkCWSGSGLcz266EaAkLA27AhL'
