import { Component, computed, effect, inject, input, output, resource, signal, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { Id, Json, MergedInscriptionData } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormLists } from '../form/form-lists.service';
import { FormOpener } from '../form/form-opener.service';
import { FormSectionsComponent } from '../form/form-sections.component';
import { inscriptionIdsOf } from '../requests/request-ids';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';

/**
 * The sports data of a request, in the dialog that gives the applicant a team. Offers the positions of that team's sport, and
 * hands the data over when the dialog asks. What it asks before the form is there is answered then.
 */
@Component({
  selector: 'app-sports-data',
  imports: [FormSectionsComponent, LoadStateComponent, ReactiveFormsModule],
  providers: [FormLists, FormOpener, GlobalInscriptionsService],
  template: `
    @if (form(); as form) {
      <form [formGroup]="form.group">
        <app-form-sections teamAssign [form]="form" />
        @if (positions.error()) {
          <app-load-state [of]="positions" />
        }
      </form>
    } @else {
      <app-load-state [of]="opened" />
    }
  `,
  styles: `
    form {
      display: grid;
      grid-template-columns: minmax(0, 1fr);
      gap: var(--space-4);
    }
  `,
})
export class SportsDataComponent {
  private readonly lists = inject(FormLists);
  private readonly opener = inject(FormOpener);

  readonly request = input.required<MergedInscriptionData>();
  /** The sport of the team that is chosen. */
  readonly sportId = input<Id>();
  readonly answered = output<Json>();
  /** The form has no field to show. */
  readonly empty = output();

  protected readonly opened = resource({
    params: () => ({
      mode: 'teamAssign' as const,
      inscriptionIds: inscriptionIdsOf(this.request()),
      request: this.request(),
    }),
    loader: ({ params, abortSignal }) => this.opener.open(params, abortSignal),
  });
  protected readonly form = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));
  protected readonly positions = resource({
    params: () => this.form() && this.sportId(),
    loader: ({ params }) => this.lists.generatePositions([params]),
  });
  private readonly isAsked = signal(false);
  /** The position that was chosen for another team's sport. It returns with that sport. */
  private dropped: unknown = null;

  constructor() {
    effect(() => {
      if (this.form()?.sections.length === 0) this.empty.emit();
    });
    effect(() => {
      const [form, isAsked, isLoading] = [this.form(), this.isAsked(), this.positions.isLoading()];
      const list = this.positions.hasValue() ? this.positions.value() : undefined;
      if (!form) return;
      untracked(() => {
        const position = form.group.controls['position'];
        if (list) this.lists.teamPositions.set(list);
        if (list && position) {
          const wanted: unknown = position.value ?? this.dropped;
          const isOffered = list.some(({ id }) => id === wanted);
          position.setValue(isOffered ? wanted : null);
          this.dropped = isOffered ? null : wanted;
        }
        if (isLoading) position?.disable();
        else position?.enable();
        if (!isAsked || isLoading) return;
        this.isAsked.set(false);
        this.answered.emit(form.answers().playerForm);
      });
    });
  }

  /** Asks for what has been typed, which `answered` then tells. */
  ask(): void {
    this.isAsked.set(true);
  }
}
