import { useMemo, useState } from 'react'
import { valueAt, withValueAt } from '#core/config/key-path.ts'
import { useTranslation } from '#core/display/use-translation.ts'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import { ModalBody } from '#design/older/modal/modal-body.tsx'
import { Modal } from '#renderer/shell/modals/modal.tsx'
import { useLocalKovaAppContext } from '#wallet-api/manifests/local-manifests.tsx'
import { kovaAppManifestSchema } from '#wallet-api/types/kova-app-manifest.ts'
import { ChoiceFieldEditor } from '../manifest-form/choice-field-editor.tsx'
import type { FieldPath } from '../manifest-form/field-props.ts'
import { ListFieldEditor } from '../manifest-form/list-field-editor.tsx'
import { appMethods, firstManifest, toManifest } from '../manifest-form/manifest-draft.ts'
import { OptionListFieldEditor } from '../manifest-form/option-list-field-editor.tsx'
import { TypedFieldEditor } from '../manifest-form/typed-field-editor.tsx'

export default function CreateLocalAppModal() {
  const { t } = useTranslation()
  const { addLocalManifest } = useLocalKovaAppContext()
  const [draft, setDraft] = useState<unknown>(firstManifest)
  const { data, error } = useMemo(() => kovaAppManifestSchema.safeParse(toManifest(draft)), [draft])

  const read = (path: FieldPath) => valueAt(draft, [...path])
  const describe = (path: FieldPath, optional = false) => ({
    fieldName: path.find(word => word !== 'content' && word !== 'en') ?? '',
    path,
    optional,
    parseCheck: !error?.issues.some(issue =>
      path.every((word, depth) => issue.path[depth] === word),
    ),
    handleChange: (path: FieldPath, value: unknown) =>
      setDraft((draft: unknown) => withValueAt(draft, [...path], value)),
  })
  const text = (path: FieldPath, optional = false) => (
    <TypedFieldEditor type="string" value={read(path)} {...describe(path, optional)} />
  )
  const choice = (
    name: 'platforms' | 'branch' | 'visibility',
    choices: readonly string[],
    multipleChoices = false,
  ) => (
    <ChoiceFieldEditor
      choices={choices}
      multipleChoices={multipleChoices}
      initialValue={firstManifest[name]}
      {...describe([name])}
    />
  )
  const list = (
    name: 'categories' | 'currencies' | 'permissions',
    options: readonly string[],
    optional = false,
  ) => (
    <OptionListFieldEditor
      options={options}
      initialValue={firstManifest[name]}
      {...describe([name], optional)}
    />
  )

  return (
    <Modal
      centered
      name="MODAL_CREATE_LOCAL_APP"
      width={640}
      render={({ onClose }) => (
        <ModalBody
          onClose={onClose}
          title={t('settings.developer.createLocalAppModal.title')}
          render={() => (
            <div className="flex flex-col gap-20">
              {text(['id'])}
              {text(['name'])}
              {text(['url'])}
              {text(['homepageUrl'])}
              {text(['supportUrl'], true)}
              {text(['icon'], true)}
              {text(['apiVersion'])}
              {text(['manifestVersion'])}
              {text(['content', 'shortDescription', 'en'])}
              {text(['content', 'description', 'en'])}
              {text(['private'], true)}
              {choice('platforms', ['desktop', 'ios', 'android'], true)}
              {choice('branch', ['stable', 'experimental', 'soon', 'debug'])}
              {choice('visibility', ['complete', 'searchable', 'deep'])}
              <ListFieldEditor initialValue={firstManifest.domains} {...describe(['domains'])} />
              {list('categories', ['tools', 'defi', 'exchange', 'games'])}
              {list('currencies', ['*', 'bitcoin', 'ethereum', 'ethereum/**'])}
              {list('permissions', appMethods, true)}
            </div>
          )}
          renderFooter={() => (
            <div className="flex w-full items-center justify-end gap-12">
              <output className="min-w-0 grow body-3 text-muted">
                {error &&
                  t('settings.developer.createLocalAppModal.refused', {
                    reason: error.issues[0]?.path.join('.'),
                  })}
              </output>
              <ActionButton
                appearance="accent"
                disabled={!data}
                onClick={() => {
                  if (data) addLocalManifest(data)
                  onClose()
                }}
              >
                {t('settings.developer.createLocalAppModal.create')}
              </ActionButton>
            </div>
          )}
        />
      )}
    />
  )
}
