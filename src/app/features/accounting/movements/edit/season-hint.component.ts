import { afterRenderEffect, Component, computed, ElementRef, inject, input } from '@angular/core';
import type { FormControl } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Day, Id } from '@core/records';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import type { SeasonChoice } from './form-choices.service';

/** Both ends count: some seasons end with their last day, others with the first instant after it. */
export const includes = ({ start, end }: SeasonChoice, day: Day) =>
  start.slice(0, 10) <= day && day <= end.slice(0, 10);

/**
 * Says that a movement's date lies outside its season, and offers the season of that date. Such a movement would count in
 * the season's total, but in none of its months.
 */
@Component({
  selector: 'app-season-hint',
  imports: [AlertsComponent, MatButton, TranslatePipe],
  template: `
    @if (chosen(); as season) {
      <app-alerts
        type="warning"
        [mensaje]="{ text: 'module.accounting.outside_season', values: { season: season.name } }"
      >
        @if (fitting(); as other) {
          <button matButton type="button" (click)="use(other.id)">
            {{ 'module.accounting.use_season' | translate: { season: other.name } }}
          </button>
        }
      </app-alerts>
    }
  `,
})
export class SeasonHintComponent {
  readonly day = input<Day | null>();
  readonly seasonId = input<Id | null>();
  readonly seasons = input.required<readonly SeasonChoice[]>();
  /** Takes the season that the user accepts. */
  readonly control = input.required<FormControl<Id | null>>();

  /** The chosen season, if it does not include the date. */
  protected readonly chosen = computed(() => {
    const [day, season] = [this.day(), this.seasons().find(({ id }) => id === this.seasonId())];
    return day && season && !includes(season, day) ? season : null;
  });
  /** The season that includes the date. */
  protected readonly fitting = computed(() => this.seasons().find((season) => includes(season, this.day()!)));

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    let isOpening = true;
    // The date may be the last field in sight.
    afterRenderEffect(() => {
      if (this.chosen() && !isOpening) host.scrollIntoView({ block: 'nearest' });
      isOpening = false;
    });
  }

  protected use(season: Id): void {
    this.control().markAsDirty();
    this.control().setValue(season);
  }
}
