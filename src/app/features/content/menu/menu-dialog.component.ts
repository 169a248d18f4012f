/*
 * Loads one menu item into a form, or starts with a blank form when no id is given, and posts the
 * result as a whole menu record. The kind of the item steers the rest: it comes from the stored
 * item or from the user's choice, and decides which list loads, which rules the controls have and
 * where the link comes from on submit. For an edit the stored item must arrive first, since both
 * the kind and the linked page are read from it.
 */
import { Component, computed, DOCUMENT, effect, inject, linkedSignal, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { FormGroupDirective } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { catchError, firstValueFrom, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiWordpressService } from '@communications/api-wordpress.service';
import type { Id, NativePage } from '@core/records';
import { showsByItself } from '@layout/site-menu/site-menu';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { plainTitle } from '../content-page';
import { editedItem, fieldsOf, kindOf, newItem } from './menu-item';
import type { MenuKind } from './menu-item';

export interface MenuDialogData {
  /** The item to edit. Without it the dialog adds one. */
  menuId?: Id;
  languageId: Id | undefined;
}

/**
 * Built-in items can be edited here but not added, so the choice of types leaves them out.
 */
type NewKind = Exclude<MenuKind, 'builtIn'>;

/** Adds an item to the site menu or edits one. */
@Component({
  selector: 'app-menu-dialog',
  imports: [
    DialogFrameComponent,
    FormFields,
    LoadStateComponent,
    MatOption,
    MatSelect,
    MatSlideToggle,
    SelectFieldComponent,
  ],
  templateUrl: './menu-dialog.component.html',
})
export class MenuDialogComponent {
  private readonly apiWordpressService = inject(ApiWordpressService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown>>(MatDialogRef);
  private readonly document = inject(DOCUMENT);
  private readonly data = inject<MenuDialogData>(MAT_DIALOG_DATA);

  protected readonly isNew = !this.data.menuId;
  protected readonly menuTypes: { name: string; id: NewKind }[] = [
    { name: 'global.calendar.custom', id: 'link' },
    { name: 'global.common.page', id: 'page' },
    { name: 'global.common.category', id: 'category' },
  ];

  /**
   * `typeLink` is disabled for an edit, which also takes its required rule out of the form's
   * validity. `objectId` starts disabled until `requireFieldsOf` enables it for a page.
   */
  protected readonly menuForm = new FormGroup({
    typeLink: new FormControl<NewKind | null>({ value: null, disabled: !this.isNew }, Validators.required),
    title: requiredText(),
    objectId: new FormControl<number | null>({ value: null, disabled: true }, Validators.required),
    url: new FormControl('', { nonNullable: true }),
    status: new FormControl(true, { nonNullable: true }),
  });
  protected readonly item = recordForm('page', {
    load: () => {
      const { menuId, languageId } = this.data;
      return menuId ? this.apiWordpressService.getAdminMenu({ id: menuId }, languageId) : null;
    },
    form: this.menuForm,
    values: fieldsOf,
    onlyNew: ['typeLink'],
  });

  /**
   * Null for a new item until the user picks a type. `changeMenuType` sets it by hand, and a
   * change of the stored item computes it anew.
   */
  protected readonly kind = linkedSignal<MenuKind | null>(() => {
    const item = this.item.stored();
    return item && kindOf(item);
  });
  protected readonly showsByItself = computed(() => {
    const item = this.item.stored();
    return !!item && showsByItself(item);
  });
  /**
   * Undefined `params` keep the resource idle. For an edit the list thus waits until the stored
   * item turns out to be a page, and `withLinkedPage` can then read its `object_id`.
   */
  protected readonly pages = rxResource({
    params: () => this.isNew || this.kind() === 'page' || undefined,
    stream: () =>
      this.apiWordpressService.getPublicPages('', this.data.languageId).pipe(switchMap(this.withLinkedPage)),
  });
  protected readonly categories = rxResource({
    params: () => this.isNew || this.kind() === 'category' || undefined,
    stream: () => this.apiPublicationsService.clubCategories('all', false, '', this.data.languageId),
  });
  /**
   * `hasValue()` comes first because `value()` of a failed resource throws. The ids become numbers
   * to equal the `objectId` that `fieldsOf` converts the same way.
   */
  protected readonly pagesList = computed(() =>
    (this.pages.hasValue() ? this.pages.value() : []).map(({ ID, post_title }) => ({
      id: Number(ID),
      title: plainTitle(post_title, this.document),
    })),
  );

  /** The linked page may be hidden, and so missing among the public ones. */
  private readonly withLinkedPage = (pages: NativePage[]): Observable<NativePage[]> => {
    const linked = this.item.stored()?.object_id;
    // Ids are compared as text, so 7 and "7" are the same page and it is not listed twice.
    if (!linked || pages.some(({ ID }) => String(ID) === String(linked))) return of(pages);
    // If this read fails, the public pages still make up the list.
    return this.apiWordpressService.getPageNative(String(linked)).pipe(
      map(({ page }) => [...pages, page]),
      catchError(() => of(pages)),
    );
  };

  constructor() {
    effect(() => {
      const item = this.item.stored();
      if (item) untracked(() => this.requireFieldsOf(kindOf(item)));
    });
  }

  protected changeMenuType(kind: NewKind, form: FormGroupDirective): void {
    // Starts over with just the chosen type: a title or link typed for the previous type is
    // dropped, and so is the submitted state of the form.
    form.resetForm({ typeLink: kind });
    this.kind.set(kind);
    this.requireFieldsOf(kind);
  }

  protected onSubmit(): Promise<void> {
    return this.item.submit(
      async ({ typeLink, ...fields }, present) => {
        // For a page, the link read now replaces whatever `url` the form holds.
        if (this.kind() === 'page') fields.url = await this.linkOfPage(String(fields.objectId));
        // `editedItem` derives the kind from `present`, so `typeLink` matters only for a new item.
        const record = present ? editedItem(present, fields) : newItem(typeLink!, fields);
        return firstValueFrom(this.apiWordpressService.postMenu(record, this.data.languageId));
      },
      () => this.dialogRef.close(),
    );
  }

  private requireFieldsOf(kind: MenuKind): void {
    const { objectId, url } = this.menuForm.controls;
    // A disabled control takes no part in validation, so a missing page blocks the form only for
    // the kind "page".
    if (kind === 'page') objectId.enable();
    else objectId.disable();
    // A category's `url` is a slug such as "cantera", not a link, so it only has to be present.
    const rules = {
      link: [Validators.required, FormValidators.link],
      category: [Validators.required],
      page: [],
      builtIn: [],
    };
    url.setValidators(rules[kind]);
    // `setValidators` does not check the current value. Without this call the validity under the
    // previous rules would stand until the next change.
    url.updateValueAndValidity();
  }

  private async linkOfPage(id: Id): Promise<string> {
    const api = this.apiWordpressService;
    const { page } = await firstValueFrom(
      this.isNew ? api.getPageNative(id) : api.getPage(id, '', this.data.languageId),
    );
    return page.link;
  }
}
