import { afterNextRender, Component, inject, Injector, input, output } from '@angular/core';
import { firstValueFrom, forkJoin, map } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Html, Id } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { mayReplaceTexts } from '@shared/forms/changes';
import { editedRecord } from '@shared/forms/edited-record';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { submission } from '@shared/forms/submission';
import { pageEditorFactory } from '@shared/text/rich-text/page-editor';
import type { PageEditor } from '@shared/text/rich-text/page-editor';
import { reportOf } from './report-of';

/** Edits the report of a team. */
@Component({
  selector: 'app-team-report-editor',
  imports: [FormActionsComponent, LoadStateComponent],
  template: `
    <div [hidden]="!report.isReady()"><div id="team-report-editor"></div></div>
    @if (report.isReady()) {
      <form (submit)="$event.preventDefault(); save()">
        <app-form-actions [submission]="sending" busyText="global.button.saving" />
      </form>
    } @else {
      <app-load-state [of]="report" />
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-4);
    }
  `,
})
export class TeamReportEditorComponent {
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly injector = inject(Injector);
  private editor?: PageEditor;

  readonly teamId = input.required<Id>();
  readonly saved = output<Html | null>();

  protected readonly report = editedRecord('team', {
    load: () =>
      forkJoin({
        createEditor: pageEditorFactory(this.injector),
        report: this.apiTeamsService.getTeamReport(this.teamId()).pipe(map(reportOf)),
      }),
    fill: ({ createEditor, report }) => {
      const editor = createEditor('#team-report-editor', report);
      this.editor = editor;
      afterNextRender(() => editor.quill.focus(), { injector: this.injector });
    },
    body: () => ({ report: reportOf(this.editor?.html) }),
  });
  protected readonly sending = submission(() => this.report.isChanged());

  protected async save(): Promise<void> {
    const { quill } = this.editor!;
    await this.sending.run(async () => {
      if (!this.report.isChanged()) return this.saved.emit(this.report.stored()!.report);
      if (!(await this.mayReplace())) return false;
      const { report = null } = this.report.changes();
      // Text typed during the request would be lost when the editor closes.
      quill.disable();
      await firstValueFrom(this.apiTeamsService.setTeamReport(report, this.teamId())).finally(() => quill.enable());
      return this.saved.emit(report);
    });
  }

  private async mayReplace(): Promise<boolean> {
    // The editor writes a stored text in its own way, so the present one is compared with what was read.
    const before = { report: this.report.stored()!.report };
    const { report } = await this.report.present();
    return mayReplaceTexts(this.injector, ['report'], { ...this.report.texts({ report }), before });
  }
}
