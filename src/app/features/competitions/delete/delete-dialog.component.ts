/*
 * Makes the user type a word before an organizer, competition, phase or group is deleted, and
 * counts what would go with it. The `type` in the dialog data decides both how the losses are
 * counted and which delete request is sent. Confirming reads the losses a second time, puts the
 * shown and the present numbers to the user and sends the request last, so a failure in an earlier
 * step leaves the record in place.
 */
import { Component, inject, Injector, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, Validators } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { firstValueFrom, forkJoin, map, of, switchMap } from 'rxjs';
import type { Observable } from 'rxjs';
import { ApiCompetitionsService } from '@communications/api-competitions.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiOrganizationsService } from '@communications/api-organizations.service';
import type { Id } from '@core/records';
import { beforeSave } from '@core/requests/before-save';
import { confirmChanges } from '@shared/dialogs/confirm-changes';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SpinnerComponent } from '@shared/feedback/spinner.component';
import { FormFields } from '@shared/forms/form-fields';
import { FormValidators } from '@shared/forms/form-validators/form-validators';
import { submission } from '@shared/forms/submission';
import { escapeHtml } from '@shared/text/escape-html';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { phasesWithGroups } from '../phases/phases-with-groups';

/**
 * Each variant carries the ids that its requests need, and a check on `type` narrows the data to
 * them. A new variant needs a case in `removal` and a way to count in `readLosses`.
 */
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

/**
 * `categories` is counted only for an organizer and `played` only for the other removals. The
 * field that does not apply stays 0.
 */
interface Losses {
  categories: number;
  games: number;
  played: number;
}

/**
 * `forkJoin` of an empty array completes without emitting, which would leave the losses without a
 * value. Emitting an empty list lets a record with nothing below it count as zero.
 */
const together = <T>(requests: Observable<T>[]) => (requests.length ? forkJoin(requests) : of([]));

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
  private readonly injector = inject(Injector);
  protected readonly data = inject<DeleteDialogData>(MAT_DIALOG_DATA);

  /**
   * Only this copy is escaped. The validator below gets the raw word, so the user types a name
   * containing `<` or `&` as it is written.
   */
  protected readonly markedUpWord = { validationWord: escapeHtml(this.data.validationValue) };
  protected readonly form = new FormGroup({
    validationValue: new FormControl('', [Validators.required, FormValidators.equal(this.data.validationValue)]),
  });
  protected readonly sending = submission(this.form);
  protected readonly isRemoving = signal(false);

  /** What goes with the record. */
  protected readonly losses = rxResource({ stream: () => this.readLosses() });

  protected async onConfirm(): Promise<void> {
    const remove = async () => {
      // Somebody may have gone on with the competition while the question stood.
      const [shown, present] = [this.losses.value()!, await beforeSave(this.readLosses())];
      // Setting the new numbers makes them the basis of the next attempt. If 12 games were shown
      // and 14 exist now, this run compares 12 with 14, and a later one starts from 14.
      this.losses.set(present);
      const changes = [
        { label: 'global.common.categories', before: `${shown.categories}`, now: `${present.categories}` },
        { label: 'global.common.games', before: `${shown.games}`, now: `${present.games}` },
        { label: 'module.games.finished', before: `${shown.played}`, now: `${present.played}` },
      ];
      // Must be awaited before the removal: if it rejects, the lines below are skipped and nothing
      // is deleted.
      await confirmChanges(this.injector, changes);
      this.isRemoving.set(true);
      // `finally` resets the flag after a failure too, and passes the rejection on, so the run
      // does not count as successful.
      await firstValueFrom(this.removal()).finally(() => this.isRemoving.set(false));
    };
    if (await this.sending.run(remove, 'global.state.delete_failed')) this.dialogRef.close(true);
  }

  private readLosses(): Observable<Losses> {
    const { data } = this;
    // An organizer may have hundreds of groups, so its games are only counted.
    if (data.type === 'delete-organization')
      return this.apiCompetitionsService.getOrganizationCompetitions(data.organizationId, null).pipe(
        switchMap((all) => together(all.map(({ id }) => this.apiCompetitionsService.getCompetitionGamesCount(id)))),
        map((counts) => ({
          categories: counts.length,
          games: counts.reduce((sum, { count }) => sum + count, 0),
          played: 0,
        })),
      );
    // Reads the group ids first and then the games of each group in parallel. `forkJoin` waits for
    // all the answers, and one failing request fails the whole count instead of giving a number
    // that is too low.
    return this.groupIds(data).pipe(
      switchMap((ids) => together(ids.map((id) => this.apiGameService.getGroupGames(id)))),
      map((answers) => {
        // An answer without games adds nothing: three answers with 3, none and 2 games make 5, and
        // if 4 of these are finished, `played` is 4.
        const games = answers.flatMap((answer) => answer.games ?? []);
        return {
          categories: 0,
          games: games.length,
          played: games.filter(({ status }) => status === 'finished').length,
        };
      }),
    );
  }

  /**
   * Reduces the three smaller removals to a list of group ids, so that their games are counted in
   * one way. An organizer is excluded by type because `readLosses` has already returned for it. A
   * single group needs no request.
   */
  private groupIds(data: Exclude<Removal, { type: 'delete-organization' }>): Observable<Id[]> {
    switch (data.type) {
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

  /**
   * Called as the last step of `onConfirm`, after the losses have been compared. One request
   * removes the record; the records below it are not removed one by one from here.
   */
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
