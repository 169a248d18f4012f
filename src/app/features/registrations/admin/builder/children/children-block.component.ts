/*
 * Edits two parts of the draft's form: a single control with the mandatory children, and an array
 * of groups with their own members and bounds. Registrations are added through a picker, while the
 * texts of a group come from a dialog that serves both adding and editing. Cancelling either
 * changes nothing. Whenever the members of a group change through setMembers(), its bounds are
 * fitted to the new size.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { openDialog } from '@shared/dialogs/open-dialog';
import { FormFields } from '@shared/forms/form-fields';
import { redrawWith } from '@shared/forms/redraw-with';
import { IconButtonComponent } from '@shared/icon-button.component';
import { moveControl, Sortable } from '@shared/ordering/sortable';
import { openRegistrationPicker } from '../../dialogs/open-dialogs';
import type { RegistrationName } from '../../stored-registration';
import { FoldPanelComponent } from '../../widgets/fold-panel.component';
import type { RegistrationDraft } from '../registration-draft';
import { childGroupForm } from '../registration-form';
import type { ChildGroupForm } from '../registration-form';
import { boundOf, childGroupValues } from '../registration-values';
import { ChildListComponent } from './child-list.component';
import { RegistrationsCreateGroupDialogComponent } from './create-group-dialog.component';
import type { GroupTexts } from './create-group-dialog.component';

/** The registrations that come with this one: the mandatory ones, and groups from which the applicant picks. */
@Component({
  selector: 'app-children-block',
  imports: [
    ChildListComponent,
    FoldPanelComponent,
    FormFields,
    IconButtonComponent,
    MatButton,
    MatSlideToggle,
    Sortable,
  ],
  templateUrl: './children-block.component.html',
  styleUrl: '../../widgets/card.scss',
})
export class ChildrenBlockComponent {
  private readonly injector = inject(Injector);

  readonly draft = input.required<RegistrationDraft>();

  protected readonly mandatory = computed(() => this.draft().form.controls.childInscriptions);
  protected readonly groups = computed(() => this.draft().form.controls.optionalChildInscriptionsGroups);
  protected readonly moveControl = moveControl;
  /**
   * Pairs each bound with the control that switches it on; as const keeps the names literal, so
   * they can index the controls of a group.
   */
  protected readonly bounds = [
    { value: 'min', shown: 'showMin', text: 'global.common.min' },
    { value: 'max', shown: 'showMax', text: 'global.common.max' },
  ] as const;

  constructor() {
    redrawWith(this.mandatory);
    redrawWith(this.groups);
  }

  /** A registration can be a child only once, and never of itself or of its own child. */
  protected async addChildInscription(list: FormControl<RegistrationName[]>): Promise<void> {
    const { id, parents } = this.draft();
    const members = this.groups().controls.flatMap(({ controls }) => controls.members.value);
    // Covers all the groups, not just the list being filled, because a child in one may not be
    // repeated in another. A draft that has no id yet has no entry of its own to exclude.
    const exclude = [...this.mandatory().value, ...members, ...parents, ...(id ? [{ id }] : [])];
    const picked = await openRegistrationPicker(this.injector, { exclude });
    if (picked) list.setValue([...list.value, ...picked.inscriptions]);
  }

  protected async addGroup(): Promise<void> {
    const texts = await this.askTexts({});
    // childGroupValues fills in everything the dialog does not ask for, so the new group has a
    // complete set of values.
    if (texts) this.groups().push(childGroupForm(childGroupValues(texts)));
  }

  protected async editGroup(group: ChildGroupForm): Promise<void> {
    const { title, description } = group.getRawValue();
    const texts = await this.askTexts({ title, description });
    // Patches the two texts alone, so the members and bounds of the group survive an edit.
    if (texts) group.patchValue(texts);
  }

  protected setMembers(group: ChildGroupForm, members: RegistrationName[]): void {
    // The members must be set first, since both bounds are then worked out from the group's
    // current values. In a group of three, for example, a max of 5 becomes 3.
    group.patchValue({ members });
    this.validateMinMax('max', group);
    this.validateMinMax('min', group);
  }

  protected validateMinMax(which: 'min' | 'max', group: ChildGroupForm): void {
    const control = group.controls[which];
    // An invalid entry is left as typed, so that its error stays visible instead of being silently
    // replaced. A valid one is corrected at once: max 1 beside an active min of 2 becomes 2.
    if (control.valid) control.setValue(boundOf(which, group.getRawValue()));
  }

  private askTexts(texts: Partial<GroupTexts>): Promise<GroupTexts | undefined> {
    return openDialog<GroupTexts>(this.injector, RegistrationsCreateGroupDialogComponent, texts);
  }
}
