import { createContext, type ReactNode, useContext, useMemo, useState } from 'react'

export type Toast = {
  id: string
  type?: ToastType
  title: string
  text?: string
  icon: ToastIcon
  /** The hash of a payment that nobody has answered. The toast goes as soon as somebody does. */
  unanswered?: string | undefined
  /** Makes the toast a button. */
  callback?: () => void
}
/** Named in "toastOverlay.toastType.<type>". */
export type ToastType = 'achievement'
export type ToastIcon = 'info' | 'success' | 'warning'

export type ToastsContextValue = {
  toasts: readonly Toast[]
  pushToast(toast: Toast): void
  dismissToast(id: string): void
}

/** Where nobody shows them, toasts are lost. */
const ToastsContext = createContext<ToastsContextValue>({
  toasts: [],
  pushToast() {},
  dismissToast() {},
})

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts, setToasts] = useState<readonly Toast[]>([])
  const actions = useMemo(
    () => ({
      pushToast: (toast: Toast) => setToasts(toasts => [...toasts, toast]),
      dismissToast: (id: string) => setToasts(toasts => toasts.filter(toast => toast.id !== id)),
    }),
    [],
  )
  const value = useMemo(() => ({ toasts, ...actions }), [toasts, actions])
  return <ToastsContext value={value}>{children}</ToastsContext>
}

export const useToasts = (): ToastsContextValue => useContext(ToastsContext)
