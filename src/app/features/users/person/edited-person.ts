import { signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { from } from 'rxjs';
import type { Observable } from 'rxjs';
import type { PersonPart } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { editedRecord } from '@shared/forms/edited-record';
import type { EditedRecord, EditedRecordOptions } from '@shared/forms/edited-record';
import { userReader } from './person';
import type { Person } from './person';

interface Drawn<Stored, Form> {
  record: Stored;
  form: Form;
}

export interface EditedInForm<Stored, Form, Body extends object> extends EditedRecord<Stored, Body> {
  /** The form and the record that it was made for, once they are there. A new form is drawn anew: `@for (… track drawn)`. */
  readonly drawn: Signal<readonly Drawn<Stored, Form>[]>;
}

interface FormOptions<Stored, Form, Body> extends Pick<EditedRecordOptions<Stored, Body>, 'needs'> {
  formOf: (record: Stored) => Form;
  body: (record: Stored, form: Form) => Body;
}

/** The person whom a page changes, with these parts of the record. */
export function editedPerson<Form extends AbstractControl, Body extends object>(
  person: Person,
  parts: readonly PersonPart[],
  options: FormOptions<UserRecord, Form, Body>,
): EditedInForm<UserRecord, Form, Body> {
  const read = userReader(person, ...parts);
  return editedInForm(() => from(read()), options);
}

/** What a page changes of a person. Each record that arrives gets a form of its own. */
export function editedInForm<Stored extends object, Form extends AbstractControl, Body extends object>(
  load: () => Observable<Stored | undefined>,
  { needs, formOf, body }: FormOptions<Stored, Form, Body>,
): EditedInForm<Stored, Form, Body> {
  const drawn = signal<readonly Drawn<Stored, Form>[]>([]);
  const edited = editedRecord('person', {
    load,
    needs,
    fill: (record: Stored) => drawn.set([{ record, form: formOf(record) }]),
    body: () => {
      const [{ record, form }] = untracked(drawn);
      return body(record, form);
    },
  });
  return { ...edited, drawn: drawn.asReadonly() };
}
