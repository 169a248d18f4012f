import { FormArray } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { changedFields } from './changes';

/**
 * A form's list of entries, such as the addresses of a person. It has the rows of whatever list it is given, and a row stays
 * as long as its entry is the same.
 */
export class EntryList<Entry extends object, Row extends AbstractControl<unknown, Entry>> extends FormArray<Row> {
  constructor(private readonly rowOf: (entry?: Entry) => Row) {
    super([]);
  }

  override patchValue(entries: readonly Entry[]): void {
    const rows = entries.map((entry) => this.rowWith(entry) ?? this.rowOf(entry));
    this.clear({ emitEvent: false });
    this.push(rows);
  }

  private rowWith(entry: Entry): Row | undefined {
    return (this.controls as Row[]).find((row) => !Object.keys(changedFields(row.getRawValue(), entry)).length);
  }

  addRow(): void {
    this.push(this.rowOf());
  }
}
