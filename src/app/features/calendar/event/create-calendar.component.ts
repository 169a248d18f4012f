/*
 * Creates a team's calendar as soon as the dialog opens, shows the progress, and closes with the
 * response. If the creation fails, the dialog stays open and its text changes to the error.
 */
import { Component, inject, resource } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import type { CreateCalendarData } from '../open-dialogs';
import { TeamCalendars } from './team-calendars.service';

@Component({
  selector: 'app-create-calendar',
  imports: [DialogFrameComponent, LoadStateComponent, TranslatePipe],
  template: `
    <app-dialog-frame [heading]="'module.shared.dialog.confirm.title' | translate">
      <p role="status">
        {{
          (creation.error() ? 'module.calendar.error_creating_calendar' : 'module.calendar.info_creating_calendar')
            | translate
        }}
      </p>
      <app-load-state size="small" [of]="creation" />
    </app-dialog-frame>
  `,
})
export class CreateCalendarComponent {
  private readonly dialogRef = inject(MatDialogRef);
  private readonly teamCalendars = inject(TeamCalendars);
  private readonly team = inject<CreateCalendarData>(MAT_DIALOG_DATA).team;

  protected readonly creation = resource({
    loader: async () => {
      // The dialog data holds either the team itself or an object that wraps it in its own `team`
      // field, so the wrapper is taken off first.
      const response = await this.teamCalendars.create('team' in this.team ? this.team.team : this.team);
      // Reached only after a success. A rejection ends up in `creation.error()`, which the
      // template reads.
      this.dialogRef.close({ status: 'true', response });
    },
  });
}
