import { Component, inject, input } from '@angular/core';
import { FormControl, FormGroup } from '@angular/forms';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormFields } from '@shared/forms/form-fields';
import { recordEditor } from '@shared/forms/record-editor';

export const memberForm = () => new FormGroup({ memberNumber: new FormControl('', { nonNullable: true }) });

/** Makes somebody a member, or changes a member's number. A former member gets back the one that the club has kept. */
@Component({
  selector: 'app-member-number',
  imports: [FormFields, LoadStateComponent],
  template: `
    @if (member.isReady()) {
      <app-text-field label="global.placeholder.member_number" [control]="form().controls.memberNumber" />
    } @else {
      <app-load-state size="small" [of]="member" />
    }
  `,
})
export class MemberNumberComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubId = inject(ClubsService).getClubId();

  readonly userId = input.required<Id>();
  /** Whoever is no member any more does not become one again by a change of the number. */
  readonly isMember = input.required<boolean>();
  readonly form = input.required<ReturnType<typeof memberForm>>();

  readonly member = recordEditor('person', {
    load: () =>
      this.apiUsersService
        .getUserClubInfo(this.clubId, this.userId())
        .pipe(map((data) => (this.isMember() && !data?.member ? undefined : { data }))),
    form: {
      getRawValue: () => this.form().getRawValue(),
      patchValue: (values) => this.form().patchValue(values),
      control: () => this.form(),
    },
    values: ({ data }) => ({ memberNumber: data?.memberNumber ?? '' }),
  });

  save(): Promise<unknown> {
    return this.member.save(({ memberNumber }) => this.apiUsersService.createClubMember(this.userId(), memberNumber));
  }
}
