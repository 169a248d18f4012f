import { Component, computed, inject, Injector, resource } from '@angular/core';
import { FormControl, FormRecord, Validators } from '@angular/forms';
import type { AbstractControl } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { MatOption, MatSelect } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id, TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { openInfoDialog } from '@shared/dialogs/open-dialogs';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { positionKey } from '../cells/cell-texts';
import {
  bodyOf,
  formCoach,
  formPlayer,
  lateralities,
  noPosition,
  sizes,
  staffPositions,
  storedValue,
} from './sports-fields';
import type { Choice, FieldValue, SportsField } from './sports-fields';

/** Edits what a team keeps about one of its players or coaches. The photo is stored as soon as it is cut. */
@Component({
  selector: 'app-user-player-info-dialog',
  imports: [
    DialogFrameComponent,
    FormFields,
    ImageCropperManagerComponent,
    LoadStateComponent,
    MatOption,
    MatSelect,
    TranslatePipe,
  ],
  templateUrl: './user-player-info-dialog.component.html',
  styles: 'app-image-cropper-manager { margin-bottom: var(--space-4); }',
})
export class UserPlayerInfoDialogComponent {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, { saved: true }>>(MatDialogRef);

  protected readonly info = inject<{ info: TeamMemberRecord }>(MAT_DIALOG_DATA).info;
  protected readonly clubId = this.clubsService.getClubId();
  protected readonly isPlayer = !!this.info.playerOne;
  protected readonly kind = this.isPlayer ? 'player' : 'coach';
  protected readonly entry = this.info.playerOne ?? this.info.coachOne!;
  protected readonly fields = this.isPlayer ? formPlayer : formCoach;

  protected readonly positions = resource({ loader: () => this.loadPositions() });
  protected readonly selectors = computed(() => ({
    positions: this.positions.hasValue() ? this.positions.value() : [],
    laterality: lateralities,
    equipment: sizes,
  }));
  protected readonly form = new FormRecord(
    Object.fromEntries(this.fields.map((field) => [field.key, this.controlOf(field)])),
  );
  protected readonly sending = submission(this.form);

  protected readonly isSameId = (one: FieldValue, other: FieldValue) => String(one) === String(other);

  protected async save(): Promise<void> {
    const request = () => {
      const target = [this.clubId, this.entry.teamId, this.info.id] as const;
      const body = bodyOf(this.fields, this.info, this.form.getRawValue());
      return this.isPlayer
        ? this.apiUsersService.editInfoUserAsPlayer(...target, body)
        : this.apiUsersService.editInfoUserAsCoach(...target, body);
    };
    if (!(await this.sending.run(request, 'module.shared.dialog.info.error-saved-information'))) return;
    await openInfoDialog(this.injector, { type: 'sucess-saved-information' });
    this.dialogRef.close({ saved: true });
  }

  private controlOf(field: SportsField): FormControl<FieldValue> {
    const stored = storedValue(this.info, field);
    // A stored value that breaks the pattern must not block changes to other fields.
    const validator = (control: AbstractControl) =>
      field.pattern && control.value !== stored ? Validators.pattern(field.pattern)(control) : null;
    return new FormControl(stored, validator);
  }

  private async loadPositions(): Promise<Choice[]> {
    const { sectionId } = await this.apiTeamsService.getTeam(this.entry.teamId);
    if (!sectionId) return this.isPlayer ? [noPosition] : staffPositions;
    const sport = await this.sportOf(sectionId);
    if (!sport) return [noPosition];
    const positions = await firstValueFrom(this.apiSectionsService.getPositions(sport, this.isPlayer ? 'PLA' : 'COA'));
    return [noPosition, ...positions.map(({ id, code }) => ({ id, title: positionKey(this.kind, code) }))];
  }

  private async sportOf(sectionId: Id): Promise<Id | undefined> {
    const section =
      this.clubsService.findSectionById(sectionId) ??
      (await firstValueFrom(this.apiSectionsService.getAllSections())).find(({ id }) => id === sectionId);
    if (!section?.sportId) return undefined;
    const sports = await firstValueFrom(this.apiSectionsService.getAllSports());
    return sports.find(({ id }) => id === section.sportId)?.id;
  }
}
