import { useRef } from 'react'
import { Route, Routes } from 'react-router'
import { useTranslation } from '#core/display/use-translation.ts'
import { PageHeader } from '#design/older/utility-layout/page-header.tsx'
import { ReloadButton } from '#renderer/screens/platform/player/player-top-bar.tsx'
import type { WebviewApi } from '#renderer/screens/platform/web-view/webview-api.ts'
import { SwapHistoryPage } from './history/swap-history-page.tsx'
import { SwapWebPlayerPage } from './host/swap-web-player-page.tsx'
import { SwapTabs } from './swap-tabs.tsx'

export default function SwapPage() {
  const { t } = useTranslation()
  const webview = useRef<WebviewApi>(null)
  return (
    <div className="flex min-h-full flex-col gap-16">
      <PageHeader
        title={t('swap.title')}
        trailing={
          <Routes>
            <Route index element={<ReloadButton webview={webview} />} />
            <Route path="*" element={null} />
          </Routes>
        }
      />
      <SwapTabs />
      <Routes>
        <Route
          index
          element={
            <div className="relative -mb-24 min-h-400 grow overflow-hidden rounded-lg border border-muted-subtle bg-base">
              <SwapWebPlayerPage webview={webview} />
            </div>
          }
        />
        <Route path="history" element={<SwapHistoryPage />} />
      </Routes>
    </div>
  )
}
