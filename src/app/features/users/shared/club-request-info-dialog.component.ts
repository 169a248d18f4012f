import { Component, computed, inject, input, resource } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { surnamesOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Day } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { LabelPipe } from '@shared/text/label.pipe';
import { DateRowComponent } from '@shared/zaldek-table/cells/date-row.component';
import type { RoleRequestRow } from '../role-request-row';

interface Requested {
  supervised?: NameParts & { birthdate?: Day | null };
  team?: string;
}

/** Shows who asks for a role, and for whom or in which team. In a dialog it reads the dialog's data. */
@Component({
  selector: 'app-club-request-info-dialog',
  imports: [DateRowComponent, LabelPipe, LoadStateComponent, TranslatePipe],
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
  protected readonly requested = resource({ params: this.request, loader: ({ params }) => this.load(params) });
  protected readonly surnamesOf = surnamesOf;

  private async load({ role, data }: RoleRequestRow): Promise<Requested> {
    if (data?.userId?.length === 1) {
      const [user] = await firstValueFrom(this.apiUsersService.getUserById(data.userId[0]));
      return { supervised: user ?? data };
    }
    if (role === 'TUT') return { supervised: data };
    return data?.teamId ? { team: (await this.apiTeamsService.getTeam(data.teamId)).team.editableName } : {};
  }
}
