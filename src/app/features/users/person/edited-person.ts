import { signal, untracked } from '@angular/core';
import type { Signal } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { from } from 'rxjs';
import type { PersonPart } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { editedRecord } from '@shared/forms/edited-record';
import type { EditedRecord } from '@shared/forms/edited-record';
import { userReader } from './person';
import type { Person } from './person';

interface Drawn<Form> {
  user: UserRecord;
  form: Form;
}

export interface EditedPerson<Form, Body extends object> extends EditedRecord<UserRecord, Body> {
  /** The form and the record that it was made for, once they are there. A new form is drawn anew: `@for (… track drawn)`. */
  readonly drawn: Signal<readonly Drawn<Form>[]>;
}

/** The person whom a page changes, with these parts of the record. Each record that arrives gets a form of its own. */
export function editedPerson<Form extends AbstractControl, Body extends object>(
  person: Person,
  parts: readonly PersonPart[],
  { formOf, body }: { formOf: (user: UserRecord) => Form; body: (user: UserRecord, form: Form) => Body },
): EditedPerson<Form, Body> {
  const read = userReader(person, ...parts);
  const drawn = signal<readonly Drawn<Form>[]>([]);
  const record = editedRecord('person', {
    load: () => from(read()),
    fill: (user) => drawn.set([{ user, form: formOf(user) }]),
    body: () => {
      const [{ user, form }] = untracked(drawn);
      return body(user, form);
    },
  });
  return { ...record, drawn: drawn.asReadonly() };
}
