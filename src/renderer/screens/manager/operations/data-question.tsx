import { useTranslation } from '#core/display/use-translation.ts'
import { Banner } from '#design/norva/surfaces/banners/banner.tsx'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'

/** The device waits for its user, once for each app that comes back. It stays in sight. */
export function DataQuestion({ question }: { question: AppManagerState['dataQuestion'] }) {
  const { t } = useTranslation()
  const { name: app = '', place = 0, total = 0 } = question ?? {}
  const text = total > 1 ? 'manager.applist.dataQuestionOfMany' : 'manager.applist.dataQuestion'
  return (
    <div role="status" className="sticky top-0 z-1 empty:hidden">
      {question && <Banner title={t(text, { app, place, total })} />}
    </div>
  )
}
