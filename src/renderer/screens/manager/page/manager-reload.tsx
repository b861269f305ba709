import { Navigate } from 'react-router'

/** On this way the manager starts anew and reads the device again. */
export default function ManagerReload() {
  return <Navigate to="/manager" replace />
}
