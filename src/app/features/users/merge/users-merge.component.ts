/*
 * Lets the user search for a second record of the person given in the dialog data, choose it and
 * send both to be merged. A search fills the records and the result cards together, and the choice
 * is dropped when its card disappears. From the records and the choice follows the notice about
 * who will have access. Known refusals are listed as reasons, and other failures go on to the
 * submission. Success marks the dialog as done and arranges a reload for when it closes.
 */
import { NgTemplateOutlet } from '@angular/common';
import { HttpErrorResponse } from '@angular/common/http';
import { Component, computed, inject, linkedSignal, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { catchError, EMPTY, firstValueFrom, map, of, switchMap, tap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { emailOf, fullNameOf } from '@core/people';
import type { Day, Id, UserClub, UserRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { AppService } from '@core/services/app.service';
import { UserService } from '@core/services/user.service';
import { DialogFrameComponent } from '@shared/dialogs/dialog-frame.component';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { FormFields } from '@shared/forms/form-fields';
import { submission } from '@shared/forms/submission';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { AccessNoticeComponent } from '@shared/people/access-notice.component';
import type { Access } from '@shared/people/access';
import { DateRowComponent } from '@shared/zaldek-table/cells/date-row.component';
import { isNotActivated } from '../user-status';

/**
 * Serves both as the data that the dialog is opened with and as the card of a search result.
 */
export interface MergeSource {
  userId: Id;
  fullName: string;
  verified: boolean;
  birthdate?: Day | null;
}

/**
 * Only these codes are shown as reasons. Each needs a text in the catalogue under module.user,
 * because refusalsIn builds the key from the code.
 */
const refusalCodes = [
  ...['BOTHACTIVE', 'BOTHINACTIVE', 'NOTONLYFAN', 'HASINSCRIPTIONSREQUEST'],
  ...['HASPUBLICATIONS', 'HASCOMMENTS', 'HASTRANSACTIONS', 'HASROLEREQUESTS'],
];

/** Joins two records of the same person. The platform decides whether they may be merged. */
@Component({
  selector: 'app-users-merge',
  imports: [
    AccessNoticeComponent,
    AlertsComponent,
    DateRowComponent,
    DialogFrameComponent,
    FormFields,
    LazyLoadImageDirective,
    NgTemplateOutlet,
  ],
  templateUrl: './users-merge.component.html',
  styleUrl: './users-merge.component.scss',
})
export class UsersMergeComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly appService = inject(AppService);
  private readonly userService = inject(UserService);
  private readonly dialogRef = inject(MatDialogRef);
  protected readonly imagesService = inject(ImagesService);
  protected readonly source = inject<MergeSource>(MAT_DIALOG_DATA);

  /**
   * A search needs at least three characters: "an" empties the results and "ann" asks the server.
   * Typing on drops an answer that is still pending.
   */
  protected readonly search = signal('');
  /** Null while nothing is searched for. */
  protected readonly results = toSignal(
    toObservable(this.search).pipe(
      switchMap((text) => (text.length > 2 ? this.find(text) : of(null))),
      // A merge cannot be undone, so a user who is no longer on screen must not stay chosen.
      tap((users) => this.chosen.update((id) => (users?.some(({ userId }) => userId === id) ? id : null))),
    ),
    { initialValue: null },
  );
  /**
   * The stream above uses this signal before it is declared. That works because toObservable emits
   * from an effect, after the fields have been set.
   */
  protected readonly chosen = signal<Id | null>(null);
  /** The records of the source and of the last results. */
  protected readonly records = signal<readonly UserRecord[]>([]);
  /** Whoever has an account will sign in as the person whom the club has registered itself. */
  protected readonly access = computed((): Access | null => {
    const pair = this.records().filter(({ id }) => id === this.source.userId || id === this.chosen());
    // The higher registrationStatus comes first: with 3 and 1, the record with 3 is the viewer and
    // the one with 1 the person. Before a choice there is only one record, so person is undefined
    // and no notice appears.
    const [viewer, person] = [...pair].sort((one, other) => other.registrationStatus - one.registrationStatus);
    return person && isNotActivated(person) && !isNotActivated(viewer) ? { as: 'account', viewer, person } : null;
  });
  /** The reasons speak of the pair that was sent. */
  protected readonly refusals = linkedSignal<Id | null, string[]>({ source: this.chosen, computation: () => [] });
  protected readonly isDone = signal(false);
  protected readonly sending = submission();

  protected emailOf(userId: Id): string {
    // Without "this", the name means the imported function and not this method. An unknown id is
    // passed on as an empty object.
    return emailOf(this.records().find(({ id }) => id === userId) ?? {});
  }

  protected choose(id: Id): void {
    // Choosing the same card again clears the choice. Any change also empties the refusals, which
    // are linked to this signal.
    this.chosen.update((chosen) => (chosen === id ? null : id));
  }

  protected async merge(): Promise<void> {
    const dstUser = this.chosen();
    if (!dstUser) return;
    this.refusals.set([]);
    // The failure handler is the second argument of then, so an error thrown by finish is not
    // taken for a refusal. When refusalsIn throws, the rejection reaches sending.run and refusals
    // stay empty.
    await this.sending.run(() =>
      firstValueFrom(this.apiUsersService.mergeUsers({ srcUser: this.source.userId, dstUser })).then(
        () => this.finish(),
        (error: unknown) => this.refusals.set(refusalsIn(error)),
      ),
    );
  }

  /** The list below is loaded again however the dialog is closed. */
  private finish(): void {
    this.isDone.set(true);
    // Subscribed only after a successful merge, so closing the dialog earlier does not cause this
    // broadcast.
    this.dialogRef.afterClosed().subscribe(() => this.appService.broadcast('reloadTable'));
  }

  protected exit(): void {
    this.userService.broadcast('reloadTable', {});
    this.dialogRef.close();
  }

  /** A search that fails leaves the previous results. */
  private find(text: string) {
    this.sending.error.set('');
    // Two requests follow each other: the search finds the ids, then the club's records are loaded
    // for them and for the source. For source 7 and hits 7 and 9, only 9 becomes a card, so a
    // record cannot be merged with itself.
    return this.apiUsersService.getUsersTopSearch(text).pipe(
      switchMap((users) =>
        this.apiUsersService.getClubUsersById([this.source.userId, ...users.map(({ id }) => id)]).pipe(
          map((records) => {
            // Set before the cards are emitted, so that emailOf and access find the records of the
            // cards on screen.
            this.records.set(records);
            return users.filter(({ id }) => id !== this.source.userId).map(mergeCard);
          }),
        ),
      ),
      catchError(() => {
        this.refusals.set([]);
        this.sending.error.set('global.state.load_failed');
        return EMPTY;
      }),
    );
  }
}

const mergeCard = (user: UserRecord & { userClubOne?: UserClub }): MergeSource => ({
  userId: user.id,
  fullName: fullNameOf(user),
  verified: !!user.userClubOne?.verified,
  birthdate: user.birthdate,
});

/** Returns the catalogue keys of the platform's reasons. Any other failure is thrown again. */
function refusalsIn(error: unknown): string[] {
  // Anything but an HTTP error with a list as its body yields no codes. A body with BOTHACTIVE and
  // an unknown code gives ['module.user.BOTHACTIVE']; the unknown code alone makes the function
  // throw the original error.
  const body: unknown = error instanceof HttpErrorResponse && error.error;
  const codes = Array.isArray(body) ? body.map((refusal) => refusal?.errorCode) : [];
  const known = codes.filter((code) => refusalCodes.includes(code));
  if (!known.length) throw error;
  return known.map((code) => `module.user.${code}`);
}
