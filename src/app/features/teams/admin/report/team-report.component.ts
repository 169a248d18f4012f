import { afterNextRender, Component, DestroyRef, inject, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Html } from '@core/records';
import { TeamService } from '@core/services/team.service';
import { showFailure } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { pageEditorFactory } from '@shared/text/rich-text/page-editor';
import type { PageEditor } from '@shared/text/rich-text/page-editor';
import { SafePipe } from '@shared/text/safe.pipe';

const emptyEditor = '<p><br></p>';

function reportOf(html: unknown): Html | null {
  return typeof html === 'string' && html && html !== emptyEditor ? html : null;
}

/** Shows and edits the one free-form report of a team. */
@Component({
  selector: 'app-team-report',
  imports: [FormActionsComponent, LoadStateComponent, MatButton, SafePipe, TranslatePipe],
  template: `
    @if (!report.hasValue()) {
      <app-load-state [of]="report" />
    } @else if (editing()) {
      <div><div id="team-report-editor"></div></div>
      <form (submit)="$event.preventDefault(); save()">
        <app-form-actions [submission]="sending" busyText="global.button.saving" />
      </form>
    } @else {
      @if (report.value(); as text) {
        <div class="report" [innerHTML]="text | safe"></div>
      } @else {
        <p>{{ 'module.teams.no_report' | translate }}</p>
      }
      <button matButton="filled" type="button" (click)="edit()">
        {{ (report.value() ? 'global.button.edit' : 'global.button.add') | translate }}
      </button>
    }
  `,
  styleUrl: './team-report.component.scss',
})
export class TeamReportComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly destroyRef = inject(DestroyRef);
  private readonly injector = inject(Injector);
  private readonly teamId = inject(TeamService).getTeamId();

  protected readonly report = rxResource({
    stream: () => this.apiTeamsService.getTeamReport(this.teamId).pipe(map(reportOf)),
  });
  protected readonly editing = signal(false);
  protected readonly sending = submission(() => this.editing() && this.editor?.html !== this.startHtml);
  private editor?: PageEditor;
  private startHtml = '';

  protected async edit(): Promise<void> {
    const opening = Promise.all([
      pageEditorFactory(this.injector),
      // Another coach may have written more since the page was opened.
      firstValueFrom(this.apiTeamsService.getTeamReport(this.teamId)),
    ]);
    const opened = await opening.catch(() => null);
    if (this.destroyRef.destroyed || this.editing()) return;
    if (!opened) return showFailure(this.injector, 'global.state.load_failed');
    const [createEditor, stored] = opened;
    this.report.set(reportOf(stored));
    this.editing.set(true);
    afterNextRender(
      () => {
        this.editor = createEditor('#team-report-editor', this.report.value());
        this.startHtml = this.editor.html;
        this.editor.quill.focus();
      },
      { injector: this.injector },
    );
  }

  protected async save(): Promise<void> {
    const { editor } = this;
    if (!editor) return;
    await this.sending.run(async () => {
      const report = reportOf(editor.html);
      // Text typed during the request would be lost when the editor closes.
      editor.quill.disable();
      await firstValueFrom(this.apiTeamsService.setTeamReport(report, this.teamId)).finally(() =>
        editor.quill.enable(),
      );
      this.report.set(report);
      this.editing.set(false);
    });
  }
}
