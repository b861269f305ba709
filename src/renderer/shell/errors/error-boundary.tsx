import { Component, type ComponentType, type ReactNode } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'

type Props = {
  /** What stands in place of the children from the first error on. */
  Fallback: ComponentType<{ error: Error; retry(): void }>
  /** Names the part that failed, for the logs. */
  name: string
  /** When it changes, the children get another chance. */
  resetKey?: string
  children: ReactNode
}

/** Keeps an error of its children from taking down what stands around them. */
export class ErrorBoundary extends Component<Props, { error?: Error | undefined }> {
  override state: { error?: Error | undefined } = {}

  static getDerivedStateFromError(error: unknown) {
    return { error: toError(error) }
  }

  override componentDidUpdate({ resetKey }: Props) {
    if (resetKey !== this.props.resetKey) this.#retry()
  }

  override componentDidCatch(error: unknown) {
    appLogger.critical(error, `${this.props.name} failed`)
  }

  override render() {
    const { Fallback, children } = this.props
    const { error } = this.state
    return error ? <Fallback error={error} retry={this.#retry} /> : children
  }

  #retry = () => {
    if (this.state.error) this.setState({ error: undefined })
  }
}
