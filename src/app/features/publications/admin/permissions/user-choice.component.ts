/*
 * Turns typed text into a list of matching users and keeps a selection that the parent shares
 * through a two-way model. The text passes from a signal into a stream of requests and back into a
 * signal for the template. The selection is separate from the results, so a new search does not
 * change who is chosen.
 */
import { Component, inject, Injector, model, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { catchError, EMPTY, of, switchMap } from 'rxjs';
import { GlobalVars } from '@globals/globals.variable';
import { ApiUsersService } from '@communications/api-users.service';
import type { Day, UserClub, UserRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { FormFields } from '@shared/forms/form-fields';
import { IconButtonComponent } from '@shared/icon-button.component';
import { whoIs } from '@shared/people/who';
import { LabelPipe } from '@shared/text/label.pipe';

export type FoundUser = UserRecord & { userClubOne?: UserClub };

/**
 * Shorter texts count as no search: "an" gives null without a request, while "ana" sends one.
 */
const shortestSearch = 3;

/** Searches users by name and lets several be selected. */
@Component({
  selector: 'app-user-choice',
  imports: [FormFields, IconButtonComponent, LabelPipe, LazyLoadImageDirective, MatIconButton, MatTooltip],
  templateUrl: './user-choice.component.html',
  styleUrl: './user-choice.component.scss',
})
export class UserChoiceComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly globalVars = inject(GlobalVars);
  private readonly injector = inject(Injector);
  protected readonly images = inject(ImagesService);

  readonly chosen = model.required<readonly FoundUser[]>();

  /**
   * Each new text drops the request for the one before, so a late answer cannot replace newer
   * results. Errors are caught inside the single request, because an error in the outer stream
   * would end the search for good.
   */
  protected readonly search = signal('');
  /** Null while there is no search text. A failed search keeps the previous results. */
  protected readonly found = toSignal<FoundUser[] | null>(
    toObservable(this.search).pipe(
      switchMap((text) =>
        text.length < shortestSearch
          ? of(null)
          : this.apiUsersService.getUsersFiltered(text).pipe(catchError(() => EMPTY)),
      ),
    ),
  );

  protected isChosen({ id }: FoundUser): boolean {
    // Users are compared by id, since another search may return the same person as a different
    // object.
    return this.chosen().some((user) => user.id === id);
  }

  protected toggle(user: FoundUser): void {
    // A new array is set each time, because a signal notices a new reference but not a changed
    // array. Toggling A in [A, B] gives [B], and toggling A again gives [B, A].
    const others = this.chosen().filter(({ id }) => id !== user.id);
    this.chosen.set(this.isChosen(user) ? others : [...others, user]);
  }

  /** Once chosen, people stand apart from their namesakes in the list below. */
  protected whoIs(user: FoundUser): string {
    // Without "this", the name means the imported function, not this method.
    return whoIs(this.injector, user);
  }

  protected nameOf({ firstName, lastName, secondSurname }: FoundUser): string {
    return [firstName, lastName, secondSurname].filter(Boolean).join(' ');
  }

  protected profileOf({ username }: FoundUser): string {
    return this.globalVars.setLanguageInUrl(`/user/${username}`);
  }

  protected written(day: Day): string {
    // Works on the text alone, so no time zone can shift the day: 2010-05-31 becomes 31/05/2010.
    return day.split('-').reverse().join('/');
  }
}
