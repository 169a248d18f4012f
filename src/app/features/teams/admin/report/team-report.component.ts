/*
 * Shows the report of the current team and swaps it for the editor on request. While editing is
 * true the editor takes the whole place; otherwise the load state stands there until a value has
 * come, then the text or a notice. When the editor reports a save, its value goes straight into
 * the resource, so the new text appears without another request.
 */
import { Component, inject, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { followingResource } from '@core/requests/following-resource';
import { TeamService } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SafePipe } from '@shared/text/safe.pipe';
import { reportOf } from './report-of';
import { TeamReportEditorComponent } from './team-report-editor.component';

/** Shows and edits the one free-form report of a team. */
@Component({
  selector: 'app-team-report',
  imports: [LoadStateComponent, MatButton, SafePipe, TeamReportEditorComponent, TranslatePipe],
  template: `
    <!-- The chosen tab shows it. The report has headings of its own, which stand below this one. -->
    <h2 class="visually-hidden">{{ 'module.teams.report' | translate }}</h2>
    @if (editing()) {
      <app-team-report-editor [teamId]="teamId" (saved)="report.set($event); editing.set(false)" />
    } @else if (!report.hasValue()) {
      <app-load-state [of]="report" />
    } @else {
      @if (report.value(); as text) {
        <div class="report" [innerHTML]="text | safe"></div>
      } @else {
        <p>{{ 'module.teams.no_report' | translate }}</p>
      }
      <button matButton="filled" type="button" (click)="editing.set(true)">
        {{ (report.value() ? 'global.button.edit' : 'global.button.add') | translate }}
      </button>
    }
  `,
  styleUrl: './team-report.component.scss',
})
export default class TeamReportComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  /**
   * Read once on creation, so it does not follow a later change of the current team.
   */
  protected readonly teamId = inject(TeamService).getTeamId();

  /**
   * A loaded null means that the team has no report, which is not the same as having no value yet.
   * The template therefore asks hasValue first and tests the text after that.
   */
  protected readonly report = followingResource(['team'], {
    stream: () => this.apiTeamsService.getTeamReport(this.teamId).pipe(map(reportOf)),
  });
  /**
   * Only the editor's saved event sets this back to false.
   */
  protected readonly editing = signal(false);
}
