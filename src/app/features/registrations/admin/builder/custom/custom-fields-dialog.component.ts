/*
 * Collects the title and description of a custom section, or the name, type, mandatory flag and
 * options of a custom field, and closes the dialog with the result. The injected data decides
 * which of the two it is and which texts head the dialog. Both forms are built either way, but
 * only the matching one is handed to the submission and read for the result. Choosing a type
 * switches the options array on or off, and each change in that array has its options checked
 * again.
 */
import { Component, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormArray, FormControl, FormGroup, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect, MatSelectTrigger } from '@angular/material/select';
import type { CustomFieldType } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { IconButtonComponent } from '@shared/icon-button.component';
import { customFieldTypes, hasOptions } from './custom-sections';
import type { CustomField, CustomSection } from './custom-sections';

/**
 * The `type` decides which form counts, even when a section or field is given. `duplicates` must
 * leave out the entry's own title or name, or an unchanged entry would be refused as a duplicate
 * of itself.
 */
export interface CustomFieldsDialogData {
  type: 'section' | 'field';
  /** The one to edit; neither is given for a new one. */
  customSection?: CustomSection;
  customField?: CustomField;
  /** The titles or names that are taken. */
  duplicates: string[];
}

/**
 * Takes the value alone, so that it can be passed straight to `map`, whose index argument is then
 * ignored.
 */
const optionControl = (value: string) => requiredText(value, FormValidators.duplicateInFormArray);

/** Creates or edits one custom section or field, and closes with it. A section comes back without its fields. */
@Component({
  selector: 'app-registration-custom-fields',
  imports: [
    DialogFrameComponent,
    FormFields,
    IconButtonComponent,
    MatButton,
    MatCheckbox,
    MatOption,
    MatSelect,
    MatSelectTrigger,
  ],
  templateUrl: './custom-fields-dialog.component.html',
  styles: `
    @use '../../widgets/blocks';
    @include blocks.parts;

    .fa-fw {
      margin-right: var(--space-2);
      color: var(--ink-soft);
    }
  `,
})
export class RegistrationCustomFieldsComponent {
  private readonly dialogRef = inject<MatDialogRef<unknown, CustomSection | CustomField>>(MatDialogRef);
  private readonly data = inject<CustomFieldsDialogData>(MAT_DIALOG_DATA);

  protected readonly types = customFieldTypes;
  /**
   * The fields below are set in order: `texts` and `sending` read this one, and `options` and
   * `sending` need the forms to be built first.
   */
  protected readonly isSection = this.data.type === 'section';
  protected readonly texts = this.textKeys();
  protected readonly sectionForm = this.buildSectionForm(this.data.customSection);
  protected readonly fieldForm = this.buildFieldForm(this.data.customField);
  protected readonly options = this.fieldForm.controls.options;
  protected readonly sending = submission(this.isSection ? this.sectionForm : this.fieldForm);

  constructor() {
    // A new field has no type yet, so its options start disabled. Otherwise the two blank ones
    // would count in the validity of a field that needs none.
    this.changeType();
    // Subscribed after the first `changeType`, so the initial switch does not set off a check. The
    // subscription ends with the component.
    this.options.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.updateValidity());
  }

  /** The options keep their texts while they are switched off. */
  protected changeType(): void {
    // A disabled array is left out of the form's validity. With the type "DATE", two blank options
    // do not make the field invalid; with "SELECTOR" they are checked again.
    if (hasOptions(this.fieldForm.controls.type.value)) this.options.enable();
    else this.options.disable();
  }

  protected addOption(): void {
    // The new control is enabled, and one enabled child is enough to bring a disabled array back
    // into the form. Call this only while the chosen type has options.
    this.options.push(optionControl(''));
  }

  /**
   * Gives an empty string when no type is chosen, and also for "NUM", which is not among the types
   * on offer.
   */
  protected iconOf(type: CustomFieldType | null): string {
    return this.types.find(({ code }) => code === type)?.icon ?? '';
  }

  protected async submit(): Promise<void> {
    await this.sending.run(() => this.dialogRef.close(this.isSection ? this.section() : this.field()));
  }

  private section(): CustomSection {
    // The title and description are all that the form knows. The caller has to put back the id and
    // the fields of an edited section.
    return { ...this.sectionForm.getRawValue(), customFields: [] };
  }

  private field(): CustomField {
    const { name, type, required, options } = this.fieldForm.getRawValue();
    // The raw value contains the options even while they are disabled, so the type decides whether
    // they go along: "SELECTOR" returns them, "DATE" returns an object without that key. The
    // assertion on `type` relies on its required validator having passed.
    return { name, type: type!, required, ...(hasOptions(type) && { options }) };
  }

  /** A change to one option can make another a duplicate, or free it. The other one shows its error at once. */
  private updateValidity(): void {
    // Angular validates only the edited control and its parents. If "A" and "B" become "A" and
    // "A", the first one would not notice without this loop.
    for (const option of this.options.controls) {
      // Without `emitEvent: false`, each check would make the array emit again and call this
      // method without end. The parents are still updated, so the form's validity stays right.
      option.updateValueAndValidity({ emitEvent: false });
      if (option.hasError('duplicate')) option.markAsTouched();
    }
  }

  private buildSectionForm(section?: CustomSection) {
    return new FormGroup({
      title: requiredText(section?.title ?? '', FormValidators.duplicateFromArray(this.data.duplicates)),
      description: new FormControl(section?.description ?? '', { nonNullable: true }),
    });
  }

  /**
   * A new field starts without a type, which the required validator turns into a choice that must
   * be made, and with two blank options. An existing field without options gets the same two
   * blanks, ready for a change to a type that needs them.
   */
  private buildFieldForm(field?: CustomField) {
    return new FormGroup({
      name: requiredText(field?.name ?? '', FormValidators.duplicateFromArray(this.data.duplicates)),
      type: new FormControl(field?.type ?? null, Validators.required),
      required: new FormControl(field?.required ?? false, { nonNullable: true }),
      options: new FormArray((field?.options ?? ['', '']).map(optionControl)),
    });
  }

  /**
   * An entry that is given means editing, and both kinds then share the save button's text. Only a
   * new one looks at the dialog's type.
   */
  private textKeys(): { heading: string; verb: string } {
    const verb = 'global.button.save_changes';
    if (this.data.customSection) return { heading: 'module.registrations.edit_section', verb };
    if (this.data.customField) return { heading: 'module.registrations.edit_field', verb };
    return this.isSection
      ? { heading: 'module.registrations.new_section', verb: 'module.registrations.create_section' }
      : { heading: 'module.registrations.new_field', verb: 'module.registrations.create_field' };
  }
}
