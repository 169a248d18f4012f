import { HttpErrorResponse } from '@angular/common/http';
import { computed, effect, ElementRef, inject, Injector, signal, untracked } from '@angular/core';
import type { Signal, WritableSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { AbstractControl, FormArray, FormControl, FormGroup } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import { catchError, from, lastValueFrom, map, of, throwError } from 'rxjs';
import type { ObservableInput } from 'rxjs';
import { errorStatus, isUnanswered, Refused, StillEditing } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { RecordChanges } from '@core/requests/record-changes';
import type { RecordKind } from '@core/requests/written-records';
import type { Loadable } from '../feedback/load-state.component';
import { askWhoseCount } from './both-changed';
import { changedFields, isSame } from './changes';
import { FieldWords } from './field-words';
import { isLeft } from './go-on';
import { merge } from './merge';
import type { Clash } from './merge';

/** A `FormGroup`, or whatever else holds what the user enters. */
export interface Editable<Values> {
  getRawValue(): Values;
  patchValue(values: Partial<NoInfer<Values>>): void;
  /** The form on the screen, unless this is one itself. It is checked before a save, and its fields are named in questions. */
  control?(): AbstractControl | null;
}

export const controlOf = (form: Editable<object>): AbstractControl | null =>
  form instanceof AbstractControl ? form : (form.control?.() ?? null);

/** What a screen keeps in one signal instead of a form. */
export const heldIn = <Values extends object>(values: WritableSignal<Values>): Editable<Values> => ({
  getRawValue: values,
  patchValue: (changes) => values.update((before) => ({ ...before, ...changes })),
});

/** A form together with what its screen keeps beside it in signals, such as a picture. */
export const withSignals = <Fields extends object, Beside extends object>(
  form: Editable<Fields>,
  beside: { [Name in keyof Beside]: WritableSignal<Beside[Name]> },
): Editable<Fields & Beside> => ({
  getRawValue: () => {
    const values = Object.keys(beside).map((name) => [name, beside[name as keyof Beside]()]);
    return { ...form.getRawValue(), ...(Object.fromEntries(values) as Beside) };
  },
  patchValue: (values) => {
    form.patchValue(values);
    for (const name of Object.keys(beside) as (keyof Beside & string)[]) {
      if (name in values) beside[name].set((values as Beside)[name]);
    }
  },
  control: () => controlOf(form),
});

type Known<Values> = {
  [Name in keyof Values]: [Values[Name]] extends [Plain | null] ? Values[Name] | null | undefined : Values[Name];
};
type Plain = string | number | boolean;

export interface RecordEditorOptions<Stored, Values, New extends keyof Values = never> {
  /** Reads the record, at the start and right before each save. Null for a new one. */
  load: () => ObservableInput<Stored | undefined> | null;
  /** What else must have loaded before the form can be filled, such as the lists that it chooses from. */
  needs?: Loadable & { hasValue(): boolean };
  form: Editable<Values>;
  /**
   * What the form shows of a record. It must depend on the record alone. A field that the record lacks, because it is older
   * than that field, is empty, and a switch is off.
   */
  values: (stored: Stored) => NoInfer<Known<Omit<Values, New>>>;
  /** The fields that only a new record has. */
  onlyNew?: readonly New[];
  /** Catalogue keys that name the fields without a label on the screen, and the lists. */
  labels?: Readonly<Record<string, string>>;
  /** Write the values of fields that the screen shows in its own way. */
  texts?: Readonly<Record<string, (value: unknown) => string | undefined>>;
}

export interface RecordEditor<Stored, Values> extends Loadable {
  /**
   * True once the form holds the record's values. Until then a page shows `<app-load-state [of]="editor" />`, as
   * `<app-dialog-frame [record]="editor">` does for a dialog.
   */
  readonly isReady: Signal<boolean>;
  /** The record as it was last read. Null for a new one. */
  readonly stored: Signal<Stored | null>;
  isChanged(): boolean;
  /**
   * Reads the record again and lets `send` store it: with the user's value for each field that the user has changed, and
   * with the present one for all others. Where somebody else has changed the same field, the user decides first. `send` also
   * gets the present record, for what the form does not show, and null for a new one. It throws `Refused` for a record that
   * may no longer be changed. So does `save` if the user has typed on meanwhile, which is not saved yet.
   */
  save<Result>(send: SendRecord<Stored, Values, Result>): Promise<Result>;
}

export type SendRecord<Stored, Values, Result> = (values: Values, present: Stored | null) => ObservableInput<Result>;

/**
 * Loads a record into a form and saves it. An ordinary screen uses `recordForm`, which also holds the state of sending. Where
 * one button saves several records, each has an editor, and a `submission` runs the saves.
 */
export function recordEditor<Stored extends object, Values extends object, New extends keyof Values = never>(
  kind: RecordKind,
  { load, needs, form, values, labels = {}, texts = {} }: RecordEditorOptions<Stored, Values, New>,
): RecordEditor<Stored, Values> {
  const injector = inject(Injector);
  const host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  const recordChanges = inject(RecordChanges);
  const fieldWords = inject(FieldWords);
  const stored = signal<Stored | null>(null);
  /**
   * What the record held when it was read, what the form showed then, and what was sent since without a response. After a
   * save, `stored` is missing until the record has been read again, since the platform may store a text in its own way.
   */
  const known = signal<{ stored?: Values; shown: Values; sent?: Partial<Values> } | null>(null);

  /** Taken before the form shows a record, since some forms are built anew from what they show. */
  let blank: Record<string, unknown> | undefined;
  const valuesOf = (record: Stored) =>
    completed(values(record), (blank ??= blankValuesOf(controlOf(form)))) as Partial<Values>;

  const read = () => {
    const request = untracked(load);
    if (!request) return of(null);
    return from(request).pipe(
      map(existing),
      catchError((error: unknown) => {
        // Somebody has deleted it, so the lists that still show it are out of date.
        if (errorStatus(error) === 404) recordChanges.announce([kind]);
        return throwError(() => error);
      }),
    );
  };
  /** The searchable selects add controls of their own to the form. */
  const entered = () =>
    structuredClone(
      Object.fromEntries(Object.entries(form.getRawValue()).filter(([name]) => !name.endsWith('_ctrl'))) as Values,
    );
  const differsFrom = (values: Values) => Object.keys(changedFields(values, entered())).length > 0;
  const isChanged = () => !!known() && differsFrom(known()!.shown);
  const show = (values: Partial<Values>) => {
    form.patchValue(values);
    controlOf(form)?.markAsPristine();
    known.set({ shown: entered() });
  };

  const resource = rxResource({ stream: read });
  effect(() => {
    if (!resource.hasValue() || needs?.hasValue() === false) return;
    const record = resource.value();
    untracked(() => {
      const values = record ? valuesOf(record) : {};
      if (!isChanged()) {
        stored.set(record);
        show(values);
      }
      known.update((before) => ({ stored: { ...entered(), ...structuredClone(values) }, ...before! }));
    });
  });

  const wordsOf = ({ field, id }: Clash) => {
    const key = labels[field] ?? labels[field.split('.')[0]];
    const label = key && injector.get(TranslateService).instant(key);
    const words = fieldWords.of(fieldControl(controlOf(form), field, id), label);
    return { label: words?.label ?? label, textOf: texts[field] ?? words?.textOf };
  };

  async function save<Result>(send: SendRecord<Stored, Values, Result>): Promise<Result> {
    let typed = entered();
    if (!stored()) {
      const answer = await answerOf(send(typed, null));
      known.set({ shown: typed });
      return answer;
    }
    for (;;) {
      const record = (await beforeSave(read()))!;
      const present = { ...typed, ...valuesOf(record) };
      const { stored = present, shown, sent = {} } = known()!;
      const versions = { stored: { ...stored, ...arrivedOf(sent, present) }, shown, typed, present };
      const { values, clashes } = merge(versions);
      if (!clashes.length) {
        const answer = await answerOf(send(values, record)).catch((error: unknown) => {
          // Either value may be stored now, so what was sent is sent again, even if the user has taken it back meanwhile.
          if (isUnanswered(error))
            known.set({ stored, shown: withoutChanges(shown, typed), sent: changedFields(shown, typed) });
          throw error;
        });
        known.set({ shown: typed });
        setTimeout(readAgainIfOpen);
        // A screen may show the merged values while it sends them.
        if (differsFrom(typed) && differsFrom(values)) throw new Refused('global.state.typed_meanwhile');
        show(values);
        return answer;
      }
      const choice = await askWhoseCount(injector, clashes, wordsOf);
      if (!choice) throw new StillEditing();
      if (choice === 'theirs') {
        const taken = merge(versions, choice).values;
        const names = clashes.map(({ field }) => field.split('.')[0] as keyof Values);
        form.patchValue(Object.fromEntries(names.map((name) => [name, taken[name]])) as Partial<Values>);
        typed = entered();
      }
      // Somebody may have changed the record once more while the question stood.
      known.set({ ...known()!, stored: present });
    }
  }

  /** The platform may have added to the record, such as the ids of new entries. A dialog closes after its save. */
  function readAgainIfOpen(): void {
    const isClosing = !!host.closest('mat-dialog-container') && !isChanged();
    if (!isClosing && !isLeft(injector)) resource.reload();
  }

  const parts = needs ? [resource, needs] : [resource];
  return {
    isReady: computed(() => !!known()),
    stored: stored.asReadonly(),
    isLoading: () => parts.some((part) => part.isLoading()),
    error: () => parts.find((part) => part.error())?.error(),
    isGone: () => errorStatus(resource.error()) === 404,
    reload: () => parts.filter((part) => part.error()).forEach((part) => part.reload()),
    isChanged,
    save,
  };
}

/** Returns what stands in the fields of an empty form. A switch is off then, even if a new record starts with it. */
function blankValuesOf(form: AbstractControl | null): Record<string, unknown> {
  const fields = form instanceof FormGroup ? Object.entries(form.controls) : [];
  return Object.fromEntries(
    fields.flatMap(([name, control]) => {
      if (!(control instanceof FormControl)) return [];
      return [[name, typeof control.defaultValue === 'boolean' ? false : control.defaultValue]];
    }),
  );
}

/** Leaves the fields empty that an older record lacks. */
const completed = (values: object, blank: Record<string, unknown>): object =>
  Object.fromEntries(
    Object.entries(values).map(([name, value]) => [name, value ?? (name in blank ? blank[name] : value)]),
  );

/** Returns the control of a field, which in a list of entries is that of the entry's row. */
function fieldControl(form: AbstractControl | null, field: string, entryId: unknown): AbstractControl | null {
  const [name, nameInRow] = field.split('.');
  const list = nameInRow && form?.get([name]);
  if (list instanceof FormArray) return list.controls.find((row) => row.value.id === entryId)?.get(nameInRow) ?? null;
  // A field's name may have a dot.
  return form?.get([field]) ?? null;
}

/** Marks what differs as unknown. */
function withoutChanges<Values extends object>(shown: Values, typed: Values): Values {
  const names = Object.keys(changedFields(shown, typed));
  return { ...shown, ...Object.fromEntries(names.map((name) => [name, { isUnknown: true }])) };
}

/** What the record holds now may be what the user has sent before, and not somebody else's change. */
const arrivedOf = <Values extends object>(sent: Partial<Values>, present: Values) =>
  Object.fromEntries(
    Object.entries(sent).filter(([name, value]) => isSame(value, present[name as keyof Values])),
  ) as Partial<Values>;

/** Some operations of the platform answer with an empty record where there is none, and a list may lack it. */
function existing<Stored extends object>(stored: Stored | undefined): Stored {
  if (!stored || !Object.keys(stored).length) throw new HttpErrorResponse({ status: 404 });
  return stored;
}

const answerOf = <Result>(request: ObservableInput<Result>) =>
  lastValueFrom(from(request), { defaultValue: undefined as Result });
