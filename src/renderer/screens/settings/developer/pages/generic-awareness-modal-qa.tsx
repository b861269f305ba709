import { useState } from 'react'
import { ActionButton } from '#design/norva/controls/action-button.tsx'
import {
  AwarenessCardLayout,
  isAwarenessCardReady,
} from '#renderer/engagement/awareness/awareness-content.ts'
import {
  clearDevAwarenessCards,
  listDevAwarenessCards,
  loadDevAwarenessCards,
  previewAwarenessCampaign,
  upsertDevAwarenessCard,
} from '#renderer/engagement/awareness/developer-cards.ts'
import { useAppDispatch } from '#renderer/shell/store/use-store.ts'
import {
  type AwarenessCardForm,
  buildAwarenessCard,
  itemFields,
  messageFields,
  slideFields,
} from '../awareness/build-awareness-card.ts'
import { DeeplinkCopyField } from '../awareness/deeplink-copy-field.tsx'
import { QaSelectField } from '../awareness/qa-select-field.tsx'
import { RecordsField } from '../awareness/records-field.tsx'
import { DeveloperPage } from '../entries/developer-page.tsx'
import { TextFields } from '../entries/text-fields.tsx'

const { Carousel, FeatureIntro, Prompt } = AwarenessCardLayout
const layouts = [
  { value: Carousel, label: 'Carousel' },
  { value: FeatureIntro, label: 'Feature intro' },
  { value: Prompt, label: 'Prompt' },
] as const
const triggers = [
  { value: 'app_start', label: 'App start' },
  { value: 'link', label: 'Banner / deeplink' },
] as const

const slide = {
  title: 'A new way to pay',
  subtitle: 'See what has changed.',
  imageUrlLight: '',
  imageUrlDark: '',
  primaryButtonLabel: 'Show me',
  primaryButtonLink: 'talisowallet://accounts',
  navigationButtonLabel: 'Next',
}
const { navigationButtonLabel: _next, ...message } = slide
const firstForm: AwarenessCardForm = {
  ...message,
  secondaryButtonLabel: 'Later',
  secondaryButtonLink: '',
  layout: Prompt,
  trigger: 'link',
  slides: [slide],
  items: [{ icon: 'Star', title: 'First', subtitle: 'What it does.' }],
}

/** Tries the modal of a campaign without the service that sends them. */
export default function GenericAwarenessModalQaScreen() {
  const dispatch = useAppDispatch()
  const [form, setForm] = useState(firstForm)
  const [stored, setStored] = useState(() => listDevAwarenessCards())
  const change = (changed: Partial<AwarenessCardForm>) => setForm({ ...form, ...changed })
  const layout = layouts.find(({ value }) => value === form.layout) ?? layouts[1]
  const trigger = triggers.find(({ value }) => value === form.trigger) ?? triggers[0]
  const card = buildAwarenessCard(form)
  const isReady = isAwarenessCardReady(card)

  function save() {
    setStored(upsertDevAwarenessCard(card))
    dispatch(loadDevAwarenessCards())
  }
  function clear() {
    clearDevAwarenessCards()
    setStored([])
    dispatch(loadDevAwarenessCards())
  }

  return (
    <DeveloperPage title="Generic awareness modal (QA)">
      <div className="flex flex-wrap gap-16">
        <QaSelectField
          label="Layout"
          value={layout}
          options={layouts}
          onChange={({ value }) => change({ layout: value })}
        />
        <QaSelectField
          label="Trigger"
          value={trigger}
          options={triggers}
          onChange={({ value }) => change({ trigger: value })}
        />
      </div>
      {form.layout === Carousel ? (
        <RecordsField
          label="Slide"
          names={slideFields}
          value={form.slides}
          onChange={slides => change({ slides })}
        />
      ) : (
        <TextFields names={messageFields} value={form} onChange={change} />
      )}
      {form.layout === FeatureIntro && (
        <RecordsField
          label="Item"
          names={itemFields}
          value={form.items}
          onChange={items => change({ items })}
        />
      )}
      {form.trigger === 'link' ? (
        <DeeplinkCopyField
          deeplink={`talisowallet://portfolio?campaign=${encodeURIComponent(card.id)}`}
        />
      ) : (
        <p className="body-3 text-muted">
          At the start it opens only with the flag <code>zvwGenericAwarenessModal</code>.
        </p>
      )}
      <div className="flex gap-8">
        <ActionButton size="sm" disabled={!isReady} onClick={save}>
          Save
        </ActionButton>
        <ActionButton
          size="sm"
          appearance="accent"
          disabled={!isReady}
          onClick={() => {
            save()
            dispatch(previewAwarenessCampaign(card.id))
          }}
        >
          Preview
        </ActionButton>
        <ActionButton size="sm" appearance="red" disabled={stored.length === 0} onClick={clear}>
          Clear QA cards
        </ActionButton>
      </div>
      <output className="body-3 text-muted">
        {stored.length === 0 ? 'No QA cards' : stored.map(({ id }) => id).join(', ')}
      </output>
    </DeveloperPage>
  )
}
