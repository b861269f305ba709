import { useState } from 'react'
import { useTranslation } from '#core/display/use-translation.ts'
import { useFeature } from '#core/feature-flags/use-feature.tsx'
import { isAddressBegun } from '#core/log/secret-text.ts'
import { Search } from '#design/norva/controls/search.tsx'
import { useAppDispatch, useAppSelector } from '#renderer/shell/store/use-store.ts'
import {
  modularDialogSearchedValueSelector,
  setSearchedValue,
} from '../dialog/modular-dialog.slice.ts'
import type { AssetsConfiguration } from '../opening/picker-configuration.ts'
import { MODULAR_DRAWER_PAGE } from '../tracking/picker-pages.ts'
import { useModularDialogTracking } from '../tracking/use-modular-dialog-tracking.ts'

export function AssetSearchBar({
  configuration,
}: {
  configuration?: AssetsConfiguration | undefined
}) {
  const { t } = useTranslation()
  const dispatch = useAppDispatch()
  const searched = useAppSelector(modularDialogSearchedValueSelector)
  const [text, setText] = useState(searched ?? '')
  const { params } = useFeature('zvkModularDrawer')
  const { trackModularDialogEvent } = useModularDialogTracking()

  function search(settled: string, previous: string) {
    const value = settled.trim()
    dispatch(setSearchedValue(value))
    if (!value || value === previous.trim()) return
    trackModularDialogEvent(
      'asset_searched',
      {
        page: MODULAR_DRAWER_PAGE.MODULAR_ASSET_SELECTION,
        searched_value: isAddressBegun(value) ? '' : value,
      },
      { formatAssetConfig: true, assetsConfig: configuration },
    )
  }

  return (
    <Search
      data-testid="modular-asset-dialog-search-input"
      placeholder={t('modularAssetDrawer.searchPlaceholder')}
      debounceTime={params?.searchDebounceTime}
      value={text}
      onChange={setText}
      onDebouncedChange={search}
    />
  )
}
