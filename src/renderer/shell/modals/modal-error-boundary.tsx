import { Component, type ReactNode } from 'react'
import { toError } from '#core/errors/typed-error.ts'

type Props = { onError(error: Error): void; children: ReactNode }

/**
 * Draws nothing more after an error. Whoever mounts it says what happened, outside of it: a message
 * that fails in here would come back for ever.
 */
export class ModalErrorBoundary extends Component<Props, { hasFailed: boolean }> {
  override state = { hasFailed: false }

  static getDerivedStateFromError() {
    return { hasFailed: true }
  }

  override componentDidCatch(error: unknown) {
    this.props.onError(toError(error))
  }

  override render() {
    return !this.state.hasFailed && this.props.children
  }
}
