/*
 * Holds the form and the save sequence shared by the dialogs that create and edit an organizer,
 * and leaves the request itself to `send`. An id in the dialog data decides the mode: with one the
 * stored record is loaded and the sport locked, without one the sports are loaded to choose from.
 * Region and town stay disabled until their lists are there. Saving asks for confirmation if the
 * club would give the organizer away, then submits, and closes with the record that comes back.
 */
import { computed, inject, Injector, linkedSignal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import type { ErrorStateMatcher } from '@angular/material/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { outcomeAt } from '@core/requests/api-error';
import type { Id, OrganizationRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile, requiredEvenIfLocked, requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource, PlaceFieldsComponent, placeLists, withPlace } from '@shared/forms/place-fields.component';
import { recordForm } from '@shared/forms/record-form';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { SportNamePipe } from '@shared/text/sport-name.pipe';
import { webAddress } from './web-address';

/**
 * One list for both dialog components, because they render the same template and need the same
 * imports.
 */
export const OrganizationDialogImports = [
  DialogFrameComponent,
  FormFields,
  ImageCropperManagerComponent,
  LoadStateComponent,
  MatOption,
  MatSelect,
  PlaceFieldsComponent,
  SportNamePipe,
  TranslatePipe,
] as const;

export type Organizer = Pick<
  OrganizationRecord,
  'name' | 'url' | 'countryId' | 'regionId' | 'townId' | 'sportId' | 'type'
>;

/** The form that creating and editing an organizer share. The dialog closes with the saved record. */
export abstract class OrganizationDialog {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, OrganizationRecord>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly isSuperAdmin = inject(AuthService).isSuperAdmin();
  protected readonly apiOrganizationsService = inject(ApiOrganizationsService);
  /** Undefined for a new organizer. */
  protected readonly id = inject<{ id: Id } | null>(MAT_DIALOG_DATA)?.id;

  /**
   * Angular leaves disabled controls out of validation, which is why region and town are named
   * again in a check on the group.
   */
  protected readonly form = new FormGroup(
    {
      name: requiredText(),
      url: new FormControl('', { nonNullable: true, validators: Validators.pattern(webAddress) }),
      countryId: requiredText(),
      regionId: requiredText(),
      townId: requiredText(),
      sportId: requiredText(),
      type: requiredText<OrganizationRecord['type']>(),
    },
    requiredEvenIfLocked('regionId', 'townId'),
  );
  protected readonly organizer = recordForm('organizer', {
    load: () => (this.id ? this.apiOrganizationsService.getOrganization(this.id) : null),
    form: withPlace(this.form),
    // Groups the three place ids into one `place` value, in step with the form that `withPlace`
    // gives. `save` spreads them flat again.
    values: ({ name, url, countryId, regionId, townId, sportId, type }) => ({
      ...{ name, url, sportId, type },
      place: { countryId, regionId, townId },
    }),
    labels: { place: 'global.placeholder.town' },
  });
  /**
   * Material by default waits until a field is touched or the form submitted; this matcher shows
   * the error as soon as the control is invalid.
   */
  protected readonly atOnce: ErrorStateMatcher = { isErrorState: (control) => !!control?.invalid };

  protected readonly sports = rxResource({
    // Undefined parameters keep the resource idle, so editing requests no sports. For a new
    // organizer `true` merely starts the request once; with two sports to choose from, the field
    // stays empty and required.
    params: () => (this.id ? undefined : true),
    stream: () =>
      this.apiSectionsService.getAllSports().pipe(
        map((sports) => sports.filter(({ competition }) => competition)),
        // The sport cannot be changed later, so it is only preset where there is no choice.
        tap((sports) => this.form.controls.sportId.setValue(sports.length === 1 ? sports[0].id : '')),
      ),
  });
  protected readonly countries = countriesResource();
  protected readonly places = placeLists(() => {
    // The lists begin with the stored place.
    this.organizer.isReady();
    return this.form;
  });
  protected readonly lists = [this.organizer, this.sports, this.countries, ...this.places.lists];

  /** Once the form is shown it stays, while the lists of another country or region load. */
  protected readonly isShown = linkedSignal<boolean, boolean>({
    source: computed(() => this.organizer.isReady() && this.lists.every((list) => !list.isLoading() && !list.error())),
    // Works as a latch. The first full load gives true; when a new country then sets a list
    // loading, the source turns false but the previous true is kept. Before that first load there
    // is no previous value, so the result is false.
    computation: (isLoaded, previous) => isLoaded || !!previous?.value,
  });

  constructor() {
    const { regionId, townId, sportId } = this.form.controls;
    enableWhile(regionId, () => !!this.places.regions());
    enableWhile(townId, () => !!this.places.towns());
    // A disabled control also drops out of `form.value`, and the edit dialog removes `sportId`
    // from what it sends.
    if (this.id) sportId.disable();
  }

  /**
   * May return a promise because editing has to wait for the logo before it makes its request. The
   * record it yields is what the dialog closes with.
   */
  protected abstract send(organizer: Organizer): Observable<OrganizationRecord> | Promise<OrganizationRecord>;

  /** Only super administrators may change a community organizer, so the club loses it with this choice. */
  protected givesAway(): boolean {
    // A change from 'private' to 'community' counts, an organizer already stored as 'community'
    // does not. A new one has no stored type, so choosing 'community' counts there too.
    return !this.isSuperAdmin && this.form.value.type === 'community' && this.organizer.stored()?.type !== 'community';
  }

  protected async save(): Promise<void> {
    const { name } = this.form.getRawValue();
    // An invalid form skips the question and goes straight to `submit`. Declining returns before
    // anything is sent and leaves the dialog open.
    if (this.form.valid && this.givesAway()) {
      if (!(await openConfirmDialog(this.injector, { type: 'share-organization', subject: name }))) return;
    }
    // An empty web address leaves no `url` key at all, since spreading an empty string adds
    // nothing.
    await this.organizer.submit(
      // The platform clears a web address that is left out.
      ({ place, url, ...values }) => this.send({ ...values, ...place, ...(url && { url }) }),
      (organizer) => this.dialogRef.close(organizer),
      this.id ? undefined : { unanswered: outcomeAt('/admin/competitions/all') },
    );
  }
}
