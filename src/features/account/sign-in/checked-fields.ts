import { inject, nextTick, reactive } from 'vue'
import { pageKey } from '@/runtime'

/** Translation key of what is wrong with a field's text; empty when nothing is. */
type Check = (text: string) => string

/**
 * Errors of a form's fields. A field is checked when it is left and, once wrong, while it is mended; one that was only
 * passed through empty is not blamed before the user submits.
 */
export function useCheckedFields<Field extends string>(
  form: Record<Field, string>,
  checks: Partial<Record<Field, Check>>,
) {
  const errors = reactive<Record<string, string>>({})
  /** What the cloud refused, and why: it stays wrong until it is changed or sent again. */
  const refused = new Map<Field, { text: string; message: string }>()
  const page = inject(pageKey, undefined)

  /** Who has left the form may be typing elsewhere, beside another field of that name. */
  function focus(name: Field): void {
    void nextTick(() => {
      if (page?.visible.value === false) return
      document.querySelector<HTMLElement>(`.page:not(.page--hidden) [name="${name}"]`)?.focus()
    })
  }

  function check(field: Field): string {
    const text = form[field]
    const { text: wrong, message = '' } = refused.get(field) ?? {}
    return (errors[field] = checks[field]?.(text) || (text === wrong ? message : ''))
  }

  /** True when every given field passes; else the first that doesn't takes the focus. */
  function passes(...fields: Field[]): boolean {
    refused.clear()
    const wrong = fields.filter((field) => check(field))
    if (wrong[0]) focus(wrong[0])
    return wrong.length === 0
  }

  return {
    errors: errors as Partial<Record<Field, string>>,
    passes,
    /** For a field that another one decides about: looks again whether it is still wrong. */
    recheck(name: Field): void {
      if (errors[name]) check(name)
    },
    /** Listeners and error of one field, for `v-bind`. */
    field: (name: Field) => ({
      name,
      error: errors[name],
      modelValue: form[name],
      'onUpdate:modelValue': (text: string) => {
        form[name] = text
        if (errors[name]) check(name)
      },
      onBlur: () => {
        if (form[name]) check(name)
      },
    }),
    blame(name: Field, message: string): void {
      refused.set(name, { text: form[name], message })
      check(name)
      focus(name)
    },
  }
}
