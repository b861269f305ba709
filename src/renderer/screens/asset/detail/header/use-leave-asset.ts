import { useLocation, useNavigate } from 'react-router'

/** Back to where the user came from; a page that was opened first has only the portfolio behind it. */
export function useLeaveAsset(): () => void {
  const navigate = useNavigate()
  const isFirst = useLocation().key === 'default'
  return () => void (isFirst ? navigate('/') : navigate(-1))
}
