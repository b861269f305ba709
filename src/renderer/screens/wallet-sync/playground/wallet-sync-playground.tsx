import { bytesToHex, hexToBytes, utf8ToBytes } from '@noble/hashes/utils.js'
import { useMemo, useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { TextInput } from '#design/norva/controls/text-input.tsx'
import type { TrustchainMember } from '#packages/wallet-sync/key-ring-protocol/resolved-stream.ts'
import type { AnyTrustchainSDK } from '#packages/wallet-sync/key-ring-sdk/sdk/trustchain-sdk.ts'
import type { MemberCredentials } from '#packages/wallet-sync/key-ring-sdk/store/member-credentials-schema.ts'
import type { TrustchainStore } from '#packages/wallet-sync/key-ring-sdk/store/trustchain.slice.ts'
import type { Trustchain } from '#packages/wallet-sync/key-ring-sdk/trustchain.ts'
import { ConfirmModal } from '#renderer/shell/dialogs/confirm-modal.tsx'
import { PlaygroundActionRow } from './playground-action-row.tsx'

export type WalletSyncPlaygroundProps = {
  createSdk(services: { trustchainApiBaseUrl: string }): AnyTrustchainSDK
  /** The wallet's own key ring. */
  walletState?: TrustchainStore
  trustchainApiBaseUrl: string
  useProd: boolean
  setUseProd?(useProd: boolean): void
  onMemberCredentialsChange?(credentials: MemberCredentials | null): void
  onTrustchainChange?(trustchain: Trustchain | null): void
}

/** Runs each operation on the key ring by hand, for developers. */
export function WalletSyncPlayground(props: WalletSyncPlaygroundProps) {
  const { createSdk, walletState, trustchainApiBaseUrl, useProd, setUseProd } = props
  const [deviceId, setDeviceId] = useState('webhid')
  const [deviceInteractionVisible, setInteraction] = useState(false)
  const [memberCredentials, keepCredentials] = useState(walletState?.memberCredentials ?? null)
  const [trustchain, keepTrustchain] = useState(walletState?.trustchain ?? null)
  const [members, setMembers] = useState<TrustchainMember[] | null>(null)
  const sdk = useMemo(() => createSdk({ trustchainApiBaseUrl }), [createSdk, trustchainApiBaseUrl])
  const [callbacks] = useState(() => ({
    onStartRequestUserInteraction: () => setInteraction(true),
    onEndRequestUserInteraction: () => setInteraction(false),
  }))
  function setMemberCredentials(credentials: MemberCredentials | null) {
    keepCredentials(credentials)
    props.onMemberCredentialsChange?.(credentials)
  }
  function setTrustchain(next: Trustchain | null) {
    keepTrustchain(next)
    props.onTrustchainChange?.(next)
  }
  const member =
    trustchain && memberCredentials
      ? ([trustchain, memberCredentials] satisfies [Trustchain, MemberCredentials])
      : null

  return (
    <div className="flex flex-col gap-16 p-24 body-2 text-base">
      {deviceInteractionVisible && (
        <div className="fixed inset-0 z-dialog-content flex items-center justify-center bg-canvas-overlay heading-4-semi-bold">
          Approve on device…
        </div>
      )}
      <div className="flex flex-wrap items-center gap-12">
        <span>Backend</span>
        <code>{trustchainApiBaseUrl}</code>
        {setUseProd &&
          (['STG', 'PROD'] as const).map(name => {
            const isActive = (name === 'PROD') === useProd
            return (
              <ActionButton
                key={name}
                size="sm"
                aria-pressed={isActive}
                appearance={isActive ? 'base' : 'gray'}
                onClick={() => setUseProd(name === 'PROD')}
              >
                {name}
              </ActionButton>
            )
          })}
      </div>
      {walletState && <div>Kova state {describeWallet(walletState)}</div>}
      <TextInput
        label="Device ID"
        value={deviceId}
        onChange={event => setDeviceId(event.target.value)}
      />

      <PlaygroundActionRow
        buttonTitle="sdk.initMemberCredentials"
        inputs={[]}
        action={() => sdk.initMemberCredentials()}
        value={memberCredentials}
        setValue={setMemberCredentials}
        valueDisplay={({ pubkey }) => `pubkey: ${pubkey}`}
      />
      <PlaygroundActionRow
        buttonTitle="sdk.getOrCreateTrustchain"
        inputs={memberCredentials && [memberCredentials]}
        action={async credentials =>
          (await sdk.getOrCreateTrustchain(deviceId, credentials, callbacks)).trustchain
        }
        value={trustchain}
        setValue={setTrustchain}
        valueDisplay={describeTrustchain}
      />
      <PlaygroundActionRow
        buttonTitle="sdk.restoreTrustchain"
        inputs={member}
        action={(...inputs) => sdk.restoreTrustchain(...inputs)}
        value={trustchain}
        setValue={setTrustchain}
        valueDisplay={describeTrustchain}
      />
      <PlaygroundActionRow
        buttonTitle="sdk.getMembers"
        inputs={member}
        action={(...inputs) => sdk.getMembers(...inputs)}
        value={members}
        setValue={setMembers}
        valueDisplay={({ length }) =>
          `${length} member${length === 1 ? '' : 's'}${trustchain ? ` at ${trustchain.applicationPath}` : ''}`
        }
      />
      {members?.map(one => (
        <MemberRow
          key={one.id}
          member={one}
          inputs={member}
          remove={async (trustchain, credentials) => {
            const listed = members.map(({ id }) => id)
            const next = await sdk.removeMember(
              ...([deviceId, trustchain, credentials, one, callbacks, listed] as const),
            )
            setTrustchain(next)
            setMembers(await sdk.getMembers(next, credentials))
          }}
        />
      ))}
      <UserDataRow
        buttonTitle="sdk.encryptUserData"
        placeholder="message to encrypt"
        trustchain={trustchain}
        action={async (trustchain, text) =>
          bytesToHex(await sdk.encryptUserData(trustchain, utf8ToBytes(text)))
        }
      />
      <UserDataRow
        buttonTitle="sdk.decryptUserData"
        placeholder="hex to decrypt"
        trustchain={trustchain}
        action={async (trustchain, text) =>
          new TextDecoder().decode(await sdk.decryptUserData(trustchain, parseHex(text)))
        }
      />
      <EndingRow
        buttonTitle="sdk.destroyApplication"
        inputs={member}
        action={async (...inputs) => {
          const { trustchainDestroyed } = await sdk.destroyApplication(...inputs)
          setTrustchain(null)
          return trustchainDestroyed
            ? 'last app: whole trustchain destroyed'
            : 'application stream closed (root kept)'
        }}
      />
      <EndingRow
        buttonTitle="sdk.destroyTrustchain"
        inputs={member}
        action={async (...inputs) => {
          await sdk.destroyTrustchain(...inputs)
          setTrustchain(null)
          return 'destroyed'
        }}
      />
    </div>
  )
}

const describeTrustchain = ({ rootId, applicationPath }: Trustchain) =>
  `${rootId.slice(0, 8)}… @ ${applicationPath}`

const describeWallet = ({ trustchain, memberCredentials }: TrustchainStore) =>
  [
    trustchain ? describeTrustchain(trustchain) : 'no trustchain',
    memberCredentials && `pub:${memberCredentials.pubkey.slice(0, 12)}…`,
  ]
    .filter(Boolean)
    .join(' ')

function parseHex(text: string): Uint8Array {
  const hex = text.replace(/\s/g, '')
  if (!/^([0-9a-f]{2})*$/i.test(hex)) throw new Error('Invalid hex string')
  return hexToBytes(hex)
}

type Member = [Trustchain, MemberCredentials]
type MemberRowProps = {
  member: TrustchainMember
  inputs: Member | null
  remove(...inputs: Member): Promise<void>
}

function MemberRow({ member, inputs, remove }: MemberRowProps) {
  const [removed, setRemoved] = useState<string | null>(null)
  const { id, name, permissions } = member
  return (
    <PlaygroundActionRow
      buttonTitle="Remove"
      inputs={inputs}
      action={async (...inputs) => {
        await remove(...inputs)
        return name || id.slice(0, 8)
      }}
      value={removed}
      setValue={setRemoved}
      valueDisplay={name => `removed: ${name}`}
    >
      <span className="wrap-anywhere">
        {name || '(no name)'} {id} permissions: {permissions}
      </span>
    </PlaygroundActionRow>
  )
}

type UserDataRowProps = {
  buttonTitle: string
  placeholder: string
  trustchain: Trustchain | null
  action(trustchain: Trustchain, text: string): Promise<string>
}

function UserDataRow({ buttonTitle, placeholder, trustchain, action }: UserDataRowProps) {
  const [text, setText] = useState('')
  const [result, setResult] = useState<string | null>(null)
  return (
    <PlaygroundActionRow
      buttonTitle={buttonTitle}
      inputs={trustchain && text ? [trustchain, text] : null}
      action={action}
      value={result}
      setValue={setResult}
      valueDisplay={String}
    >
      <TextInput label={placeholder} value={text} onChange={event => setText(event.target.value)} />
    </PlaygroundActionRow>
  )
}

type EndingRowProps = {
  buttonTitle: string
  inputs: Member | null
  action(...inputs: Member): Promise<string>
}

/** Asks first: the user's other devices are in the same key ring. */
function EndingRow({ buttonTitle, inputs, action }: EndingRowProps) {
  const [result, setResult] = useState<string | null>(null)
  const [answer, setAnswer] = useState<(isYes: boolean) => void>()
  function settle(isYes: boolean) {
    answer?.(isYes)
    setAnswer(undefined)
  }
  return (
    <>
      <PlaygroundActionRow
        buttonTitle={buttonTitle}
        inputs={inputs}
        action={async (...inputs) => {
          const isAgreed = await new Promise<boolean>(resolve => setAnswer(() => resolve))
          return isAgreed ? action(...inputs) : null
        }}
        value={result}
        setValue={setResult}
        valueDisplay={String}
      />
      <ConfirmModal
        isOpened={answer !== undefined}
        analyticsName="EndWalletSync"
        isDanger
        title="End the sync on all devices?"
        desc="All your wallets leave the key ring, not only this one. They keep their accounts, but no longer tell each other what changes."
        confirmText="End it"
        onConfirm={() => settle(true)}
        onReject={() => settle(false)}
        onClose={() => settle(false)}
      />
    </>
  )
}
