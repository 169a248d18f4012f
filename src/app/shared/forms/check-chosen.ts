import type { Injector } from '@angular/core';
import type { AbstractControl } from '@angular/forms';
import { TranslateService } from '@ngx-translate/core';
import type { ObservableInput } from 'rxjs';
import { Refused } from '@core/requests/api-error';
import type { Message } from '@core/requests/api-error';
import { beforeSave } from '@core/requests/before-save';
import { labelled } from '../text/label.pipe';
import { FieldWords } from './field-words';

/** Says that somebody has deleted or hidden what is named so. */
export const chosenGone = (name: string): Message => ({ text: 'global.state.chosen_gone', values: { name } });

/**
 * Reads the list of a choice again before a save. What somebody has deleted or hidden since it was chosen is refused by name,
 * and has to be replaced: the platform may take it, or does not tell which of several choices is gone.
 */
export async function checkChosen(
  injector: Injector,
  control: AbstractControl,
  list: ObservableInput<readonly { id: unknown }[]>,
): Promise<void> {
  const present = (await beforeSave(list)).map(({ id }) => id);
  const { value } = control;
  const gone = [value].flat().filter((id) => id && !present.includes(id));
  if (!gone.length) return;
  const field = injector.get(FieldWords).of(control);
  const name = field?.textOf(Array.isArray(value) ? gone : value);
  control.setValue(Array.isArray(value) ? value.filter((id) => !gone.includes(id)) : null);
  throw new Refused(chosenGone(labelled(field?.label ?? '', name, injector.get(TranslateService).getCurrentLang())));
}
