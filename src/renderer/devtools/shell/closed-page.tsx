import { Navigate } from 'react-router'

/** Where the developer tools are not switched on, their address leads to the portfolio. */
export default function ClosedPage() {
  return <Navigate to="/" replace />
}
