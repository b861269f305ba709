import { createContext, type ReactNode, useContext, useMemo, useState } from 'react'

export type Toast = {
  id: string
  type?: ToastType
  title: string
  text?: string
  icon: ToastIcon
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

const ToastsContext = createContext<ToastsContextValue | undefined>(undefined)

export function ToastProvider({ children }: { children: ReactNode }) {
  const [toasts, setToasts] = useState<readonly Toast[]>([])
  const value = useMemo(
    () => ({
      toasts,
      pushToast: (toast: Toast) => setToasts(toasts => [...toasts, toast]),
      dismissToast: (id: string) => setToasts(toasts => toasts.filter(toast => toast.id !== id)),
    }),
    [toasts],
  )
  return <ToastsContext value={value}>{children}</ToastsContext>
}

export function useToasts(): ToastsContextValue {
  const value = useContext(ToastsContext)
  if (!value) throw new Error('useToasts must be used within a ToastProvider')
  return value
}
