import { useId, useState } from 'react'
import { getAccountCurrency } from '#core/accounts/account-parts.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { Checkbox } from '#design/norva/controls/checkbox.tsx'
import { DialogBody, DialogFooter } from '#design/norva/surfaces/dialog/dialog.tsx'
import { DialogHeader } from '#design/norva/surfaces/dialog/dialog-header.tsx'
import type { AppManagerState } from '#device/manager/app-manager-state.ts'
import type { AppStorageDistribution } from '#device/manager/app-storage.ts'
import { countFreed, planRoom, type RoomPlan } from '#device/manager/make-room.ts'
import type { AppManager } from '#device/tasks/use-app-manager.ts'
import { accountsSelector } from '#renderer/shell/store/accounts/account-selectors.ts'
import { useAppSelector } from '#renderer/shell/store/use-store.ts'
import { AppIcon } from '../catalogue/app-icon.tsx'

type Props = Pick<AppManager, 'state' | 'dispatch'> & { distribution: AppStorageDistribution }

/** Says what could go, so that what the user wants fits, and goes on once they have chosen. */
export function FullDevice({ state, dispatch, distribution }: Props) {
  const { t } = useTranslation()
  const plan = useRoomPlan(state, distribution)
  const [chosen, setChosen] = useState(plan.suggested)
  const blockBytes = distribution.totalBytes / distribution.totalBlocks
  const inKilobytes = (blocks: number) => Math.ceil((blocks * blockBytes) / 1024)
  const missing = plan.missingBlocks - countFreed(state, chosen)
  const name = state.currentError?.operation.name ?? ''

  function makeRoom() {
    for (const name of chosen) dispatch({ type: 'uninstall', name })
    dispatch({ type: 'retry' })
  }
  return (
    <>
      <DialogHeader
        density="expanded"
        title={t('manager.full.title', { name })}
        description={t('manager.full.description', { size: inKilobytes(plan.missingBlocks) })}
        onClose={() => dispatch({ type: 'recover' })}
      />
      <DialogBody scrollbarWidth="auto">
        <ul className="flex flex-col gap-4">
          {plan.removable.map(app => (
            <RemovableApp
              key={app.name}
              {...app}
              state={state}
              size={inKilobytes(app.blocks)}
              isChosen={chosen.includes(app.name)}
              onToggle={isChosen =>
                setChosen(
                  isChosen ? [...chosen, app.name] : chosen.filter(name => name !== app.name),
                )
              }
            />
          ))}
        </ul>
      </DialogBody>
      <DialogFooter>
        <ActionButton isFull disabled={missing > 0} onClick={makeRoom}>
          {missing > 0
            ? t('manager.full.missing', { size: inKilobytes(missing) })
            : t('manager.full.confirm', { count: chosen.length })}
        </ActionButton>
      </DialogFooter>
    </>
  )
}

/** As it was when the device refused: its rows must not move under the pointer. */
function useRoomPlan(state: AppManagerState, distribution: AppStorageDistribution): RoomPlan {
  const accounts = useAppSelector(accountsSelector)
  const [plan] = useState(() =>
    planRoom(state, {
      freeBlocks: distribution.freeSpaceBlocks,
      blocksOf: name =>
        Math.ceil(
          ((state.appByName[name]?.bytes ?? 0) * distribution.totalBlocks) /
            distribution.totalBytes,
        ),
      usedApps: new Set(accounts.map(account => getAccountCurrency(account).managerAppName)),
    }),
  )
  return plan
}

type RemovableAppProps = RoomPlan['removable'][number] & {
  state: AppManagerState
  size: number
  isChosen: boolean
  onToggle(isChosen: boolean): void
}

function RemovableApp({ name, isUsed, state, size, isChosen, onToggle }: RemovableAppProps) {
  const { t } = useTranslation()
  const app = state.appByName[name]
  const id = useId()
  return (
    <li>
      <label
        htmlFor={id}
        className="flex cursor-pointer items-center gap-12 rounded-sm p-8 hover:bg-base-transparent-hover"
      >
        {app && <AppIcon app={app} />}
        <span className="flex min-w-0 grow flex-col gap-4">
          <span className="truncate body-2-semi-bold text-base">{name}</span>
          <span className="body-3 text-muted">
            {t(`manager.full.${isUsed ? 'used' : 'unused'}`, { size })}
          </span>
        </span>
        <Checkbox id={id} checked={isChosen} onCheckedChange={onToggle} />
      </label>
    </li>
  )
}
