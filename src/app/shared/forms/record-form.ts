import type { ErrorKeys } from '@core/requests/api-error';
import type { RecordKind } from '@core/requests/written-records';
import { controlOf, recordEditor } from './record-editor';
import type { RecordEditor, RecordEditorOptions, SendRecord } from './record-editor';
import { submission } from './submission';
import type { Submission } from './submission';

export interface RecordForm<Stored, Values> extends RecordEditor<Stored, Values> {
  /** Tells whether a save is under way and why the last one failed. The form's button shows both. */
  readonly sending: Submission;
  /** Saves the record if the form is valid. Then `next` closes the dialog, opens the next page or tells of the success. */
  submit<Result>(
    send: SendRecord<Stored, Values, Result>,
    next: (answer: Result) => unknown,
    errorKeys?: ErrorKeys | string,
  ): Promise<void>;
}

/**
 * The record that a form or dialog changes. It gets an id and loads the record itself, so that it opens at once and
 * never shows what a list has held for hours. Call it in a field initializer, after the form.
 *
 *     protected readonly venue = recordForm('venue', {
 *       load: () => (this.id ? this.api.getVenue(this.id) : null), // null for a new one
 *       form: this.form,
 *       values: ({ name, address }) => ({ name, address }), // what the form shows of a record
 *     });
 *
 *     protected save() {
 *       return this.venue.submit(
 *         (values, present) => this.api.putVenue(this.id, { ...present, ...values }),
 *         () => this.dialogRef.close(),
 *       );
 *     }
 *
 * `submit` reads the record again. What the user has not touched keeps its present value, and where somebody else has
 * changed the same field, one question names both values. `values` names every field of the form, but for those that only
 * a new record has (`onlyNew`). The body is the whole documented one: of the `present` record it takes what the form does
 * not show. `submit` may throw `Refused` for a record that must not be changed any more.
 *
 * Older records lack members that came later, or have null there. That means empty, none or off, and a form shows it so by
 * itself. Where it means something else, a function beside the record's type says so, such as `isIndexed`.
 */
export function recordForm<Stored extends object, Values extends object, New extends keyof Values = never>(
  kind: RecordKind,
  options: RecordEditorOptions<Stored, Values, New>,
): RecordForm<Stored, Values> {
  const record = recordEditor(kind, options);
  const control = () => controlOf(options.form);
  // Nobody would miss what the form of a new record has chosen by itself.
  const hasBegun = () => !!record.stored() || control()?.dirty !== false;
  const sending = submission(control, { isChanged: () => hasBegun() && record.isChanged() });
  return {
    ...record,
    sending,
    async submit(send, next, errorKeys) {
      await sending.run(async () => {
        await next(await record.save(send));
      }, errorKeys);
    },
  };
}
