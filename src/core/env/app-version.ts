/** The version of this build, as services, logs and feature flags know it. */
export const APP_VERSION = '4.26.0'

/** The commit that it was built from. `scripts/build.mjs` asks git for it. */
export const GIT_COMMIT: string = import.meta.env.GIT_COMMIT || 'unknown'
