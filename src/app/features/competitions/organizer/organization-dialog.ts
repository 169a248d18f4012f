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
import { outcomeAt } from '@core/api-error';
import type { OrganizationRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { enableWhile, requiredEvenIfLocked, requiredText } from '@shared/forms/controls';
import { FormFields } from '@shared/forms/form-fields';
import { countriesResource, PlaceFieldsComponent, placeLists } from '@shared/forms/place-fields.component';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { SportNamePipe } from '@shared/text/sport-name.pipe';
import { webAddress } from './web-address';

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

/** The form that creating and editing an organizer share. The dialog closes with the saved record. */
export abstract class OrganizationDialog {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, OrganizationRecord>>(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly isSuperAdmin = inject(AuthService).isSuperAdmin();
  protected readonly apiOrganizationsService = inject(ApiOrganizationsService);
  protected readonly organization = inject<{ organization: OrganizationRecord } | null>(MAT_DIALOG_DATA)?.organization;

  protected readonly form = new FormGroup(
    {
      name: requiredText(this.organization?.name),
      url: new FormControl(this.organization?.url ?? '', {
        nonNullable: true,
        validators: Validators.pattern(webAddress),
      }),
      countryId: requiredText(this.organization?.countryId),
      regionId: requiredText(this.organization?.regionId),
      townId: requiredText(this.organization?.townId),
      sportId: requiredText(this.organization?.sportId),
      type: requiredText<OrganizationRecord['type']>(this.organization?.type),
    },
    requiredEvenIfLocked('regionId', 'townId'),
  );
  protected readonly sending = submission(this.form);
  protected readonly atOnce: ErrorStateMatcher = { isErrorState: (control) => !!control?.invalid };

  protected readonly sports = rxResource({
    params: () => (this.organization ? undefined : true),
    stream: () =>
      this.apiSectionsService.getAllSports().pipe(
        map((sports) => sports.filter(({ competition }) => competition)),
        tap(([first]) => this.form.controls.sportId.setValue(first?.id ?? '')),
      ),
  });
  protected readonly countries = countriesResource();
  protected readonly places = placeLists(() => this.form);
  protected readonly lists = [this.sports, this.countries, ...this.places.lists];

  /** Once the form is shown it stays, while the lists of another country or region load. */
  protected readonly isShown = linkedSignal<boolean, boolean>({
    source: computed(() => this.lists.every((list) => !list.isLoading() && !list.error())),
    computation: (isLoaded, previous) => isLoaded || !!previous?.value,
  });

  constructor() {
    const { regionId, townId, sportId } = this.form.controls;
    enableWhile(regionId, () => !!this.places.regions());
    enableWhile(townId, () => !!this.places.towns());
    if (this.organization) sportId.disable();
  }

  protected abstract send(values: Partial<OrganizationRecord>): Observable<OrganizationRecord>;

  /** Only super administrators may change a community organizer, so the club loses it with this choice. */
  protected givesAway(): boolean {
    return !this.isSuperAdmin && this.form.value.type === 'community' && this.organization?.type !== 'community';
  }

  protected async save(): Promise<void> {
    const { name, url, countryId, regionId, townId, type } = this.form.getRawValue();
    const values = { name, ...(url && { url }), countryId, regionId, townId, type };
    if (this.form.valid && this.givesAway()) {
      if (!(await openConfirmDialog(this.injector, { type: 'share-organization', subject: name }))) return;
    }
    const errorKeys = this.organization ? undefined : { unanswered: outcomeAt('/admin/competitions/all') };
    await this.sending.run(() => this.send(values).pipe(tap((saved) => this.dialogRef.close(saved))), errorKeys);
  }
}
