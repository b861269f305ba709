import { ActionMenuDialogView } from './action-menu-dialog.tsx'

const nothing = () => {}

export const ActionMenu = () => (
  <ActionMenuDialogView
    isOpen
    options={[
      { id: 'in', label: 'Deposit', icon: 'deposit' },
      { id: 'out', label: 'Withdraw', icon: 'withdraw' },
    ]}
    onSelect={nothing}
    onDismiss={nothing}
  />
)
