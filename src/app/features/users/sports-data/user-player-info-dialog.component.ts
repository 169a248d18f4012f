/*
 * Works out once, from the record handed to the dialog, whether it is about a player or a coach,
 * and gives the team, user and kind to the form behind `editedMember`. A save stores a photo that
 * is still pending, then the fields, in one run of `member.sending`. The dialog closes with `{
 * saved: true }` only if that run gives a truthy result.
 */
import { Component, inject, Injector, viewChild } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { fullNameOf } from '@core/people';
import type { TeamMemberRecord } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { saveWithNotice } from '@shared/dialogs/attempt-with-dialog';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { ImageCropperManagerComponent } from '@shared/images/image-cropper/image-cropper-manager.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { SportPositions } from './sport-positions.service';
import { SportsFieldsComponent } from './sports-fields.component';
import { editedMember } from './sports-form';

/**
 * Edits what a team keeps about one of its players or coaches. The photo is stored as soon as it is cut, and the member may
 * just have been added: neither is undone by closing the dialog.
 */
@Component({
  selector: 'app-user-player-info-dialog',
  imports: [
    DialogFrameComponent,
    ImageCropperManagerComponent,
    LabelPipe,
    ReactiveFormsModule,
    SportsFieldsComponent,
    TranslatePipe,
  ],
  providers: [SportPositions],
  templateUrl: './user-player-info-dialog.component.html',
  styles: 'app-image-cropper-manager { margin-bottom: var(--space-4); }',
})
export class UserPlayerInfoDialogComponent {
  private readonly injector = inject(Injector);
  private readonly dialogRef = inject<MatDialogRef<unknown, { saved: true }>>(MatDialogRef);

  protected readonly info = inject<{ info: TeamMemberRecord }>(MAT_DIALOG_DATA).info;
  protected readonly name = fullNameOf(this.info);
  protected readonly clubId = inject(ClubsService).getClubId();
  protected readonly isPlayer = !!this.info.playerOne;
  protected readonly kind = this.isPlayer ? 'player' : 'coach';
  /**
   * `isPlayer` and this line both prefer `playerOne`, so `kind` and `entry` match even if a record
   * has both. A record must have one of the two, or reading `teamId` below fails.
   */
  protected readonly entry = this.info.playerOne ?? this.info.coachOne!;

  protected readonly member = editedMember(
    () => ({ teamId: this.entry.teamId, userId: this.info.id, kind: this.kind }),
    { dropsDecimals: true },
  );
  private readonly photo = viewChild(ImageCropperManagerComponent);

  protected async save(): Promise<void> {
    // The photo is awaited first, so if storing it throws, the fields are not sent. Without a
    // cropper in the view, `photo()` is undefined and that step is skipped.
    const save = async () => {
      await this.photo()?.storePending();
      return saveWithNotice(this.injector, this.member.save());
    };
    if (await this.member.sending.run(save, 'module.shared.dialog.info.error-saved-information'))
      this.dialogRef.close({ saved: true });
  }
}
