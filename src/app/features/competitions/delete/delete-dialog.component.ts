import { Component, inject } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { Id } from '@core/records';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { escapeHtml } from '@shared/text/escape-html';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { phasesWithGroups } from '../phases/phases-with-groups';

export type Removal =
  | { type: 'delete-organization'; organizationId: Id }
  | { type: 'delete-competition'; competitionId: Id }
  | { type: 'delete-phase'; competitionId: Id; phaseId: Id }
  | { type: 'delete-group'; competitionId: Id; phaseId: Id; groupId: Id };

export type DeleteDialogData = Removal & {
  /** The name of the record. */
  subject: string;
  /** The word that the user must type. */
  validationValue: string;
};

/** Deletes a record with everything below it. Closes with `true` only once the record is gone. */
@Component({
  selector: 'app-delete-dialog',
  imports: [DialogFrameComponent, ForCountPipe, FormFields, LoadStateComponent, SpinnerComponent],
  templateUrl: './delete-dialog.component.html',
  styles: `
    :host {
      --dialog-icon-color: var(--bad);
    }

    .subject {
      margin-bottom: var(--space-2);
      padding: var(--space-2) var(--space-3);
      border-radius: var(--radius-s);
      background: var(--ground);
      font-weight: 600;
    }

    .waiting {
      text-align: center;
    }
  `,
})
export class DeleteDialogComponent {
  private readonly apiCompetitionsService = inject(ApiCompetitionsService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiOrganizationsService = inject(ApiOrganizationsService);
  private readonly dialogRef = inject<MatDialogRef<unknown, true>>(MatDialogRef);
  protected readonly data = inject<DeleteDialogData>(MAT_DIALOG_DATA);

  protected readonly markedUpWord = { validationWord: escapeHtml(this.data.validationValue) };
  protected readonly form = new FormGroup({
    validationValue: new FormControl('', [Validators.required, FormValidators.equal(this.data.validationValue)]),
  });
  protected readonly sending = submission(this.form);

  /** The games that go with the record. */
  protected readonly games = rxResource({
    stream: () =>
      this.groupIds().pipe(
        switchMap((ids) => (ids.length ? forkJoin(ids.map((id) => this.apiGameService.getGroupGames(id))) : of([]))),
        map((answers) => {
          const games = answers.flatMap((answer) => answer.games ?? []);
          return { count: games.length, played: games.filter(({ status }) => status === 'finished').length };
        }),
      ),
  });

  /** Everything that goes with an organizer. */
  protected readonly content = rxResource({
    params: () => (this.data.type === 'delete-organization' ? this.data.organizationId : undefined),
    stream: ({ params }) =>
      this.apiCompetitionsService.getOrganizationCompetitions(params, null).pipe(
        switchMap((all) =>
          all.length ? forkJoin(all.map(({ id }) => this.apiCompetitionsService.getCompetitionGamesCount(id))) : of([]),
        ),
        map((counts) => ({ categories: counts.length, games: counts.reduce((sum, { count }) => sum + count, 0) })),
      ),
  });

  protected async onConfirm(): Promise<void> {
    if (await this.sending.run(() => this.removal(), 'global.state.delete_failed')) this.dialogRef.close(true);
  }

  private groupIds(): Observable<Id[]> {
    const { data } = this;
    switch (data.type) {
      // An organizer may have hundreds of groups, so its `content` is only counted.
      case 'delete-organization':
        return of([]);
      case 'delete-competition':
        return phasesWithGroups(this.apiCompetitionsService, data.competitionId).pipe(
          map((phases) => phases.flatMap(({ groups }) => groups.map(({ id }) => id))),
        );
      case 'delete-phase':
        return this.apiCompetitionsService
          .getCompetitionPhaseGroups(data.phaseId, data.competitionId)
          .pipe(map((groups) => groups.map(({ id }) => id)));
      case 'delete-group':
        return of([data.groupId]);
    }
  }

  private removal(): Observable<unknown> {
    const { data } = this;
    switch (data.type) {
      case 'delete-organization':
        return this.apiOrganizationsService.removeOrganization(data.organizationId);
      case 'delete-competition':
        return this.apiCompetitionsService.removeCompetition(data.competitionId);
      case 'delete-phase':
        return this.apiCompetitionsService.removeCompetitionPhase(data.competitionId, data.phaseId);
      case 'delete-group':
        return this.apiCompetitionsService.removeGroup(data.competitionId, data.phaseId, data.groupId);
    }
  }
}
