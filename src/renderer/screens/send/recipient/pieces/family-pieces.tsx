import { useContext, useEffect } from 'react'
import { getMainAccount } from '#core/accounts/account-parts.ts'
import { getFamilyOfAccount } from '#core/bridges/bridge-lookup.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { Lock, Wallet } from '#design/norva/icons/icon-set.tsx'
import { ListItem } from '#design/norva/lists/list-item.tsx'
import { ListItemContent, ListItemLeading, ListItemTitle } from '#design/norva/lists/row-parts.tsx'
import { Spot } from '#design/norva/media/spot.tsx'
import { Subheader, SubheaderRow, SubheaderTitle } from '#design/norva/surfaces/headers/subheader.tsx'
import type { SelfTransferTarget } from '../../../../shell/families/family-ui-module.ts'
import { getFamilyUiModule } from '../../../../shell/families/family-ui-modules.ts'
import {
  useSendFlowActions,
  useSendFlowNavigation,
  useSendFlowState,
} from '../../flow/flow-context.tsx'
