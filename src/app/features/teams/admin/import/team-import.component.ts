/*
 * Switches one page between three views: the load state of the seasons, the import wizard and the
 * summary of a finished import. The season is derived from the loaded list and passed to the
 * wizard, and shown again in the summary. What the wizard emits is stored in a signal, and that
 * signal alone decides between the wizard and the summary once a season is there.
 */
import { Component, computed, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { seasonForNew, seasonsResource } from '@communications/seasons-resource';
import { usePage } from '@layout/use-page';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { LabelPipe } from '@shared/text/label.pipe';
import { ImportWizardComponent } from './import-wizard.component';
import type { ImportSummary } from './import-wizard.component';

/** Brings a team of external competition data into the club: the wizard, then its summary. */
@Component({
  selector: 'app-team-import',
  imports: [
    AlertsComponent,
    AppLinkDirective,
    ImportWizardComponent,
    LabelPipe,
    LoadStateComponent,
    MatButton,
    TranslatePipe,
  ],
  template: `
    @let season = this.season();
    @if (!season) {
      <app-load-state [of]="seasons" />
    } @else if (summary(); as done) {
      <app-alerts type="success" mensaje="module.teams.import.messages.success" />
      <h2>{{ 'module.teams.import.import_resume' | translate }}</h2>
      @let destination =
        done.vinculate ? 'module.teams.import.destination_team' : 'module.teams.import.destination_team_name';
      <div>
        <p>
          <strong>{{ 'module.teams.import.season' | translate | label }}</strong> {{ season.title }}
        </p>
        <p>
          <strong>{{ 'module.teams.import.section' | translate | label }}</strong> {{ done.section }}
        </p>
        <p>
          <strong>{{ 'module.teams.import.imported_team' | translate | label }}</strong> {{ done.phantomName }}
        </p>
        <p>
          <strong>{{ destination | translate | label }}</strong> {{ done.teamClubName }}
        </p>
      </div>
      <div class="buttons">
        <a matButton="outlined" appLink="/admin/teams/list">{{ 'module.teams.import.return_to_list' | translate }}</a>
        <button matButton="filled" type="button" (click)="summary.set(null)">
          {{ 'module.teams.import.import_other_team' | translate }}
        </button>
      </div>
    } @else {
      <app-import-wizard [season]="season" (imported)="summary.set($event)" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
      grid-template-columns: minmax(0, 760px);
    }

    .buttons {
      display: flex;
      flex-wrap: wrap;
      gap: var(--space-3);
    }
  `,
})
export default class TeamImportComponent {
  protected readonly seasons = seasonsResource();
  /**
   * hasValue guards value(), which throws when the resource has failed. While this is undefined
   * the template shows the load state, so the wizard has its required season from its first
   * render.
   */
  protected readonly season = computed(() =>
    this.seasons.hasValue() ? seasonForNew(this.seasons.value()) : undefined,
  );
  /**
   * Null shows the wizard. When a summary arrives, the template removes the wizard along with its
   * section, team and form, so setting this back to null builds a new one that starts from the
   * beginning.
   */
  protected readonly summary = signal<ImportSummary | null>(null);

  constructor() {
    usePage({ title: 'module.teams.import_team', backLink: true, customLink: null });
  }
}
