import { Component, computed, effect, inject, input, untracked } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { tutorsFirst } from './form-choices.service';
import type { Choice } from './form-choices.service';

/** Shows who pays what the former holder of a movement paid. An adult does so as its new holder; for a child one has to choose. */
@Component({
  selector: 'app-new-payer',
  imports: [SelectFieldComponent, TranslatePipe],
  template: `
    <app-select-field
      [label]="('module.accounting.payer' | translate) + which()"
      [control]="control()"
      [options]="payers()"
    />
  `,
})
export class NewPayerComponent {
  private readonly api = inject(ApiUsersService);

  readonly control = input.required<FormControl<Id | null>>();
  readonly holder = input.required<Id>();
  readonly people = input.required<readonly Choice[]>();
  /** Follows the label where other movements keep their payer. */
  readonly which = input('');

  private readonly tutors = rxResource({
    params: () => this.holder(),
    stream: ({ params }) => this.api.getTutors(params).pipe(map((tutors) => tutors.map(({ id }) => id))),
  });
  private readonly known = computed(() => (this.tutors.hasValue() ? this.tutors.value() : null));
  protected readonly payers = computed(() => tutorsFirst(this.people(), this.known() ?? []));

  constructor() {
    effect(() => {
      const [control, payer] = [this.control(), this.known()?.length === 0 ? this.holder() : null];
      if (control.pristine) untracked(() => control.setValue(payer));
    });
  }
}
