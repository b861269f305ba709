const name = 'CARD_SESSION_BOOTSTRAP'

/** Takes the session out of the environment, which child processes and crash reports would see. */
export function takeCardSession(environment: NodeJS.ProcessEnv): string | undefined {
  const session = environment[name]
  for (const key of Object.keys(environment)) {
    if (key.toUpperCase() === name) delete environment[key]
  }
  return session
}
