import { Component, computed, inject, input, resource } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf, surnamesOf } from '@core/people';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { ContactTextComponent } from '@shared/text/contact-text.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { DateRowComponent } from '@shared/zaldek-table/cells/date-row.component';
import type { RoleRequestRow } from '../role-request-row';

/**
 * Shows who asks for a role, and for whom or in which team. Of the person to be supervised it repeats only what the
 * applicant has written, since anybody can name a user of the club in a link. In a dialog it reads the dialog's data.
 */
@Component({
  selector: 'app-club-request-info-dialog',
  imports: [ContactTextComponent, DateRowComponent, LabelPipe, LoadStateComponent, TranslatePipe],
  templateUrl: './club-request-info-dialog.component.html',
  styleUrl: './club-request-info-dialog.component.scss',
})
export class ClubRequestInfoDialogComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly dialogData = inject<{ param: RoleRequestRow }>(MAT_DIALOG_DATA, { optional: true });

  readonly dataInput = input<{ param: RoleRequestRow }>();

  protected readonly request = computed(() => (this.dataInput() ?? this.dialogData!).param);
  protected readonly isTutor = computed(() => this.request().role === 'TUT');
  protected readonly supervised = computed(() => this.request().data ?? {});
  protected readonly isDescribed = computed(() => !!(fullNameOf(this.supervised()) || this.supervised().birthdate));
  protected readonly team = resource({
    params: () => (this.isTutor() ? undefined : this.request().data?.teamId),
    loader: async ({ params }) => (await this.apiTeamsService.getTeam(params)).team.editableName,
  });
  /** Anybody can sign up with the name of a child's mother, so the address tells who asks. */
  protected readonly address = resource({
    params: () => this.request().applicantId,
    loader: async ({ params }) =>
      emailOf((await firstValueFrom(this.apiUsersService.getClubUsersById(params))).at(0) ?? {}),
  });
  protected readonly surnamesOf = surnamesOf;
}
