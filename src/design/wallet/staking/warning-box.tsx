import type { ReactNode } from 'react'
import { Alert } from '../../older/alerts/alert.tsx'

export const WarningBox = ({ children }: { children?: ReactNode }) => (
  <Alert type="help" mb={4} data-testid="warning-box">
    {children}
  </Alert>
)
