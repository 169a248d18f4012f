import { Component, inject, Injector, signal } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, EMPTY, of, switchMap } from 'rxjs';
import { ApiUsersService } from '@communications/api-users.service';
import type { UserRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { ImagesService } from '@core/services/images.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { openRecordTab } from '../table-tabs/record-tab';
import type { TableTab } from '../table-tabs/table-tab';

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
    const title = fullName(user);
    const url = `./user/${user.username}/general`;
    const data = { ...user, firstName: title };
    const tab: TableTab = { title, type: 'user', data, url, lastUrl: url, fixed: false };
    await openRecordTab(this.injector, '/admin/users/database/full', tab);
  }

  protected readonly getUserName = fullName;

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

function fullName({ firstName, lastName, secondSurname }: UserRecord): string {
  return [firstName, lastName, secondSurname].filter(Boolean).join(' ');
}
