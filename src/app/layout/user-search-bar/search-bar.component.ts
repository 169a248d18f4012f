import { Component, inject, Injector, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, of, switchMap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import { fullNameOf } from '@core/people';
import type { UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { openUserTab } from '@features/users/shared/open-dialogs';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { ForCountPipe } from '@shared/text/for-count.pipe';

/** Searches the club's users by name and opens them in the admin area. */
@Component({
  selector: 'app-search-bar',
  imports: [ForCountPipe, LazyLoadImageDirective, TranslatePipe],
  templateUrl: './search-bar.component.html',
  styleUrl: './search-bar.component.scss',
})
export class SearchBarComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  protected readonly imagesService = inject(ImagesService);

  protected readonly userSearch = signal('');
  /** Null while there is no search. A failed search keeps the previous results. */
  protected readonly filteredUsers = toSignal(
    toObservable(this.userSearch).pipe(
      switchMap((text) =>
        text.length > 2
          ? this.apiUsersService.getUsersTopSearch(text, this.roles()).pipe(catchError(() => EMPTY))
          : of(null),
      ),
    ),
    { initialValue: null },
  );

  protected async goToUser(user: UserRecord): Promise<void> {
    this.userSearch.set('');
    await openUserTab(this.injector, user);
  }

  /** The list covers what follows it. Safari focuses no button that is clicked, and then names no next element. */
  protected leave({ currentTarget, relatedTarget }: FocusEvent): void {
    if (relatedTarget && !(currentTarget as Element).contains(relatedTarget as Element)) this.userSearch.set('');
  }

  protected readonly getUserName = fullNameOf;

  /** "2010-03-05" → "05/03/2010" */
  protected getDate(birthdate: string | null): string {
    return birthdate?.split('-').reverse().join('/') ?? '';
  }

  /** The API expects the string "null" for a user whose roles do not restrict the search. */
  private roles(): string[] {
    return this.authService.isSuperAdmin() ? ['null'] : this.authService.acceptedRoleIds();
  }
}
