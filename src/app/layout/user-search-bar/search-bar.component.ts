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

/** Finds the club's people by name and opens them in the administration. */
@Component({
  selector: 'app-search-bar',
  imports: [LazyLoadImageDirective, TranslatePipe],
  templateUrl: './search-bar.component.html',
  styleUrl: './search-bar.component.scss',
})
export class SearchBarComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly injector = inject(Injector);
  protected readonly imagesService = inject(ImagesService);

  protected readonly userSearch = signal('');
  /** Null while nothing is searched for. A search that fails leaves what was found before. */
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

  protected readonly getUserName = fullNameOf;

  /** "2010-03-05" → "05/03/2010" */
  protected getDate(birthdate: string | null): string {
    return birthdate?.split('-').reverse().join('/') ?? '';
  }

  /** The platform takes the word "null" for someone whose roles set no limit. */
  private roles(): string[] {
    if (this.authService.isSuperAdmin()) return ['null'];
    const roles = this.authService.getMe()?.roles ?? [];
    return roles.filter(({ code }) => code !== 'FAN' && code !== 'SDM').map(({ id }) => id);
  }
}
