/*
 * Loads the report of a team into a rich text editor and saves it from there. The editor is no
 * Angular form, so two functions stand in for one: patchValue writes the loaded report into the
 * editor and getRawValue reads it back. Both directions go through reportOf, so an untouched empty
 * editor and a missing report are the same null.
 */
import { afterNextRender, Component, inject, Injector, input, output, resource } from '@angular/core';
import { firstValueFrom, map } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Html, Id } from '@core/records';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { recordForm } from '@shared/forms/record-form';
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
        <app-form-actions verb="global.button.save" [submission]="report.sending" busyText="global.button.saving" />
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
  /**
   * Unset until write has run. Until then getRawValue reads undefined, which reportOf turns into
   * null.
   */
  private editor?: PageEditor;

  readonly teamId = input.required<Id>();
  readonly saved = output<Html | null>();

  /**
   * write calls this value without a check, so the factory must have arrived before the form is
   * patched. Passing the resource as needs ties the form to it.
   */
  private readonly editors = resource({ loader: () => pageEditorFactory(this.injector) });
  protected readonly report = recordForm('team', {
    load: () => this.apiTeamsService.getTeamReport(this.teamId()).pipe(map((report) => ({ report: reportOf(report) }))),
    needs: this.editors,
    form: {
      getRawValue: () => ({ report: reportOf(this.editor?.html) }),
      patchValue: ({ report }) => this.write(report),
    },
    values: ({ report }) => ({ report }),
    labels: { report: 'module.teams.report' },
  });

  protected save(): Promise<void> {
    return this.report.submit(
      async ({ report }) => {
        // Relies on write having created the editor, which is why the template offers the form
        // only once the report is ready.
        const { quill } = this.editor!;
        // Text typed during the request would be lost when the editor closes.
        quill.disable();
        // Runs after success and failure alike, so a failed request does not leave the text
        // locked.
        await firstValueFrom(this.apiTeamsService.setTeamReport(report, this.teamId())).finally(() => quill.enable());
        return report;
      },
      (report) => this.saved.emit(report),
    );
  }

  /**
   * Undefined means that there is nothing to write, while null is a team without a report and
   * still opens the editor. The template hides the editor's element instead of removing it, so the
   * selector can find it before the form is ready.
   */
  private write(report: Html | null | undefined): void {
    if (report === undefined) return;
    const { quill } = (this.editor = this.editors.value()!('#team-report-editor', report));
    // A hidden element cannot take the focus, so this waits for the render that reveals the
    // editor. The injector is passed because write may run outside an injection context.
    afterNextRender(() => quill.focus(), { injector: this.injector });
  }
}
