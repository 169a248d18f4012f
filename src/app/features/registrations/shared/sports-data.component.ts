import { Component, computed, effect, inject, input, resource, signal, untracked } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import type { Id, MergedInscriptionData } from '@core/records';
import { AppService } from '@core/services/app.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormLists } from '../form/form-lists.service';
import { FormOpener } from '../form/form-opener.service';
import { FormSectionsComponent } from '../form/form-sections.component';
import { inscriptionIdsOf } from '../requests/request-ids';
import { GlobalInscriptionsService } from '../schema/global-inscriptions.service';
import type {} from '../sign-up-events';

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
  private readonly appService = inject(AppService);
  private readonly lists = inject(FormLists);
  private readonly opener = inject(FormOpener);

  readonly request = input.required<MergedInscriptionData>();

  protected readonly opened = resource({
    params: () => ({
      mode: 'teamAssign' as const,
      inscriptionIds: inscriptionIdsOf(this.request()),
      request: this.request(),
    }),
    loader: ({ params, abortSignal }) => this.opener.open(params, abortSignal),
  });
  protected readonly form = computed(() => (this.opened.hasValue() ? this.opened.value() : undefined));
  private readonly sportIds = signal<Id[] | undefined>(undefined);
  protected readonly positions = resource({
    params: () => this.form() && this.sportIds(),
    loader: ({ params }) => this.lists.generatePositions(params),
  });
  private readonly isAsked = signal(false);
  /** The position that was chosen for another team's sport. It returns with that sport. */
  private dropped: unknown = null;

  constructor() {
    this.appService.subscribe('teamChanged', (sections) => this.sportIds.set(sections.map(({ sportId }) => sportId)));
    this.appService.subscribe('getPlayerData', () => this.isAsked.set(true));
    effect(() => {
      if (this.form()?.sections.length === 0) this.appService.broadcast('dontShowInscription', {});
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
        this.appService.broadcast('receivedPlayerData', form.answers().playerForm);
      });
    });
  }
}
