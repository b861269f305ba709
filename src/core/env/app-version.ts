/** The version of this build, as services, logs and feature flags know it. */
export const APP_VERSION = '4.26.0'
