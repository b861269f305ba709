/** Who sets these may still want the sandbox. All its other settings are addresses of services. */
const besideSandbox = ['APPS_WITHOUT_SANDBOX', 'DEVELOPER_TOOLS', 'FEATURE_FLAGS']

/** @typedef {Record<string, string | undefined>} Environment */

/**
 * The settings for which the user has services of their own.
 * @param {Environment} sandbox
 * @param {Environment} environment
 */
export function listLiveSettings(sandbox, environment) {
  return Object.keys(sandbox).filter(name => environment[name] && !besideSandbox.includes(name))
}

/**
 * The environment of a wallet in the sandbox.
 * @param {Environment} sandbox
 * @param {Environment} environment
 * @returns {Environment}
 */
export function sandboxEnvironment(sandbox, environment) {
  const apps = [sandbox.APPS_WITHOUT_SANDBOX, environment.APPS_WITHOUT_SANDBOX]
  return {
    // Test accounts never mix with those of a live run.
    WALLET_DATA_DIRECTORY: 'sandbox-data',
    // Else payments of the last time would make its blocks look newer than those of today.
    CHAINS_START_ANEW: '1',
    ...environment,
    ...sandbox,
    APPS_WITHOUT_SANDBOX: apps.filter(Boolean).join(),
    FEATURE_FLAGS: joinFlags(sandbox.FEATURE_FLAGS, environment.FEATURE_FLAGS),
  }
}

/** Those of the user hold. */
function joinFlags(sandbox = '{}', own = '{}') {
  try {
    return JSON.stringify({ ...JSON.parse(sandbox), ...JSON.parse(own) })
  } catch {
    return own // the wallet tells that it is no JSON
  }
}
