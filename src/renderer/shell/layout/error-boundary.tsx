import { Component, type ReactNode } from 'react'
import { toError } from '#core/errors/typed-error.ts'
import { appLogger } from '#core/log/app-logger.ts'

type Props = {
  /** What stands in place of the children from the first error on. */
  fallback(o: { error: Error; retry(): void }): ReactNode
  /** Names the part that failed, for the logs. */
  name: string
  children: ReactNode
}

/** Keeps an error of its children from taking down what stands around them. */
export class ErrorBoundary extends Component<Props, { error?: Error | undefined }> {
  override state: { error?: Error | undefined } = {}

  static getDerivedStateFromError(error: unknown) {
    return { error: toError(error) }
  }

  override componentDidCatch(error: unknown) {
    appLogger.critical(error, `${this.props.name} failed`)
  }

  override render() {
    const { error } = this.state
    const retry = () => this.setState({ error: undefined })
    return error ? this.props.fallback({ error, retry }) : this.props.children
  }
}
