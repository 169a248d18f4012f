/*
 * Keeps the list of custom sections in a two-way model and changes it by replacing objects, not by
 * altering them. Adding and editing go through a dialog first; a dismissed one gives undefined and
 * leaves the list as it is. Changes to fields end in `setFields`, which puts a new section in the
 * place of the old one. Entries are found by reference, so the section and field passed in must be
 * the ones now in the list.
 */
import { Component, inject, Injector, model } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { openDialog } from '@shared/dialogs/open-dialog';
import { IconButtonComponent } from '@shared/icon-button.component';
import { Sortable, withMove } from '@shared/ordering/sortable';
import { FieldRequirementCellComponent } from '../fields/field-requirement-cell.component';
import { RegistrationCustomFieldsComponent } from './custom-fields-dialog.component';
import type { CustomFieldsDialogData } from './custom-fields-dialog.component';
import { typeLabel } from './custom-sections';
import type { CustomField, CustomSection } from './custom-sections';

/**
 * Compares by reference, and without an item it keeps the whole list. That is how a new entry is
 * checked against all the names.
 */
const without = <T>(items: T[], item?: T) => items.filter((other) => other !== item);
/**
 * Keeps the order. If the item is no longer in the list, the result has the same entries and the
 * change is lost.
 */
const replaced = <T>(items: T[], item: T, by: T) => items.map((other) => (other === item ? by : other));

/** The club's own sections and fields. Sections, fields and options are each put in order within their list. */
@Component({
  selector: 'app-custom-sections-block',
  imports: [FieldRequirementCellComponent, IconButtonComponent, MatButton, Sortable, TranslatePipe],
  templateUrl: './custom-sections-block.component.html',
  styleUrl: './custom-sections-block.component.scss',
})
export class CustomSectionsBlockComponent {
  private readonly injector = inject(Injector);

  readonly sections = model.required<CustomSection[]>();

  protected readonly withMove = withMove;
  protected readonly typeLabel = typeLabel;

  protected async addCustomSection(): Promise<void> {
    const added = await this.askSection();
    if (added) this.sections.update((sections) => [...sections, added]);
  }

  protected async editCustomSection(section: CustomSection): Promise<void> {
    const edited = await this.askSection(section);
    // The dialog returns no id and an empty list of fields. The id survives from the old section,
    // and `customFields` must come last, or a new title would wipe the section's fields.
    if (edited)
      this.sections.update((all) =>
        replaced(all, section, { ...section, ...edited, customFields: section.customFields }),
      );
  }

  protected removeCustomSection(section: CustomSection): void {
    this.sections.update((sections) => without(sections, section));
  }

  protected async addCustomField(section: CustomSection): Promise<void> {
    const added = await this.askField(section);
    if (added) this.setFields(section, [...section.customFields, added]);
  }

  protected async editCustomField(section: CustomSection, field: CustomField): Promise<void> {
    const edited = await this.askField(section, field);
    // The id keeps the former name: a field "Size" renamed to "Shirt size" still has the id
    // "Size". The rest comes from the dialog alone, so the options vanish when the new type has
    // none.
    if (edited)
      this.setFields(section, replaced(section.customFields, field, { id: field.id ?? field.name, ...edited }));
  }

  protected removeCustomField(section: CustomSection, field: CustomField): void {
    this.setFields(section, without(section.customFields, field));
  }

  /**
   * Merges the changes over the field, so whatever they do not mention, the id included, stays the
   * same.
   */
  protected changeField(section: CustomSection, field: CustomField, changes: Partial<CustomField>): void {
    this.setFields(section, replaced(section.customFields, field, { ...field, ...changes }));
  }

  protected setFields(section: CustomSection, customFields: CustomField[]): void {
    this.sections.update((sections) => replaced(sections, section, { ...section, customFields }));
  }

  private askSection(customSection?: CustomSection): Promise<CustomSection | undefined> {
    // The section's own title is left out, so that it can be saved unchanged.
    const duplicates = without(this.sections(), customSection).map(({ title }) => title);
    return this.ask({ type: 'section', customSection, duplicates });
  }

  /**
   * Names are compared within one section only, so two sections may each have a field "Size".
   */
  private askField({ customFields }: CustomSection, customField?: CustomField): Promise<CustomField | undefined> {
    return this.ask({
      type: 'field',
      customField,
      duplicates: without(customFields, customField).map(({ name }) => name),
    });
  }

  private ask<Result>(data: CustomFieldsDialogData): Promise<Result | undefined> {
    return openDialog<Result>(this.injector, RegistrationCustomFieldsComponent, data, {
      fillsPhone: data.type === 'field',
    });
  }
}
