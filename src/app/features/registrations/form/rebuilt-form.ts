import type { WritableSignal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { changedFields } from '@shared/forms/changes';
import type { Editable } from '@shared/forms/record-editor';

interface Rebuilding<Draft, Values> {
  formOf: (draft: Draft) => AbstractControl;
  valuesOf: (draft: Draft) => Values;
  withValues: (draft: Draft, values: Values) => Draft;
}

/** Lets a record editor use a form whose lists grow and shrink. To show other values, it is built anew. */
export function rebuiltForm<Draft, Values extends object>(
  draft: WritableSignal<Draft | null>,
  { formOf, valuesOf, withValues }: Rebuilding<Draft, Values>,
): Editable<Values> {
  return {
    getRawValue: () => valuesOf(draft()!),
    patchValue: (changes) => {
      const shown = valuesOf(draft()!);
      const values = { ...shown, ...changes };
      if (Object.keys(changedFields(shown, values)).length) draft.update((present) => withValues(present!, values));
    },
    control: () => {
      const present = draft();
      return present && formOf(present);
    },
  };
}
