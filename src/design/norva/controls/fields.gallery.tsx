import { useState } from 'react'
import { DisabledProvider } from '../foundations/disabled-scope.tsx'
import { ActionButton } from './action-button.tsx'
import { AddressInput } from './address-input.tsx'
import { Checkbox } from './checkbox.tsx'
import { SearchInput } from './search-input.tsx'
import { Switch } from './switch.tsx'
import { TextInput } from './text-input.tsx'

const grid = 'grid grid-cols-2 items-start gap-16'
const address = 'bc1qar0srrr7xfkvy5l643lydnw9re59gtzzwf5mdq'

export function TextFields() {
  const [name, setName] = useState('Savings')
  return (
    <div className={grid}>
      <TextInput label="Empty" placeholder="Account name" />
      <TextInput
        label="Account name"
        value={name}
        onChange={event => setName(event.target.value)}
        maxCount={20}
        helperText="Only you see it"
      />
      <TextInput label="Right" defaultValue="Savings" status="success" helperText="Free to use" />
      <TextInput
        label="Wrong"
        defaultValue="Savings"
        status="error"
        helperText="Another account has this name. Choose one that tells them apart at a glance."
        maxCount={5}
      />
      <TextInput label="Read only" value={address} readOnly />
      <TextInput label="Disabled" defaultValue="Savings" disabled suffix="BTC" />
      <TextInput aria-label="Amount" defaultValue="1.5" prefix="€" suffix="EUR" hideClearButton />
    </div>
  )
}

export function AddressFields() {
  return (
    <div className={grid}>
      <AddressInput aria-label="Recipient" placeholder="Address or name" onQrCodeClick={() => {}} />
      <AddressInput aria-label="Recipient" defaultValue={address} />
      <AddressInput
        aria-label="Recipient"
        defaultValue={address}
        disabled
        onQrCodeClick={() => {}}
      />
      <AddressInput aria-label="Recipient" prefix="" defaultValue={address} status="error" />
    </div>
  )
}

export function SearchFields() {
  return (
    <div className={grid}>
      <SearchInput aria-label="Search" placeholder="Search" />
      <SearchInput aria-label="Search" placeholder="Search" appearance="transparent" />
      <SearchInput aria-label="Search" defaultValue="bitcoin" disabled />
      <SearchInput aria-label="Search" defaultValue="bitcoin" appearance="transparent" disabled />
    </div>
  )
}

export function Toggles() {
  return (
    <form className="flex flex-wrap items-center gap-16">
      <Checkbox aria-label="Off" />
      <Checkbox aria-label="On" defaultChecked />
      <Checkbox aria-label="Off, disabled" disabled />
      <DisabledProvider value={{ disabled: true }}>
        <Checkbox aria-label="On, disabled" defaultChecked />
      </DisabledProvider>
      {(['sm', 'md'] as const).flatMap(size => [
        <Switch key={`${size} off`} aria-label="Off" size={size} />,
        <Switch key={`${size} on`} aria-label="On" size={size} defaultSelected />,
        <Switch key={`${size} off disabled`} aria-label="Off, disabled" size={size} disabled />,
        <Switch
          key={`${size} on disabled`}
          aria-label="On, disabled"
          size={size}
          defaultSelected
          disabled
        />,
      ])}
      <ActionButton type="reset" appearance="gray" size="sm">
        Reset
      </ActionButton>
    </form>
  )
}
