import { toError } from '#core/errors/typed-error.ts'

const MESSAGE = 'Taliso Wallet crashed. Please contact Taliso support.'

/** The very last way to tell what happened: plain text in place of the page. */
export function showPlainCrash(thrown: unknown): void {
  const error = toError(thrown)
  const block = document.createElement('pre')
  block.textContent = `${MESSAGE}\n  ${error}\n  ${error.stack ?? 'no stacktrace'}`
  document.body.replaceChildren(block)
}

let tell = showPlainCrash

/**
 * For a wallet that is drawn: an error in the handler of a click leaves all else as it was. Until the
 * returned function is called, `tellUser` takes the place of the crash text.
 */
export function keepPageAtErrors(tellUser: (error: unknown) => void): () => void {
  tell = tellUser
  return () => {
    tell = showPlainCrash
  }
}

function globalErrorFallback({ error }: ErrorEvent): void {
  // Without one it is a notice, such as the browser's about resized elements.
  if (error) tell(error)
}

// When this module loads: a fault in one that follows must not leave an empty window.
window.addEventListener('error', globalErrorFallback)
