/*
 * Supplies the bottom bar with its items and tells it whether the user may publish. The sports are
 * requested once, when the component is created, and the items are computed again when they
 * arrive. Clicks in the bar also set the forced navigation flag.
 */
import { Component, computed, inject, Injector, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, of } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { AppService } from '@core/services/app.service';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { openPublishDialog } from '@features/publications/shared/open-dialogs';
import { mayPublish } from '@core/rights';
import { bottomItems } from './bottom-items';

/** The shortcut bar at the bottom of narrow screens. */
@Component({
  selector: 'app-navbar-bottom-primary',
  imports: [AppLinkDirective, TranslatePipe],
  templateUrl: './navbar-bottom-primary.component.html',
  styleUrl: './navbar-bottom-primary.component.scss',
  host: { '(click)': 'force()' },
})
export class NavbarBottomPrimaryComponent {
  /**
   * Kept for `publish`, which runs on a click, when `inject` can no longer be called.
   */
  private readonly injector = inject(Injector);
  private readonly appService = inject(AppService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  /**
   * A failed request yields null, the same as the initial value, so the bar goes on treating
   * competing sections as having games.
   */
  private readonly sports = toSignal(
    inject(ApiSectionsService)
      .getAllSports()
      .pipe(catchError(() => of(null))),
    {
      initialValue: null,
    },
  );

  /** The area that the current page belongs to. */
  readonly activeItem = input<string | null>('');

  /**
   * For a club whose only sport has no competitions, games and teams can show at first and give
   * way to groups and photos once the sports arrive.
   */
  protected readonly items = computed(() => bottomItems(this.clubsService.getClubData(), this.sports()));
  protected readonly mayPublish = computed(() => mayPublish(this.authService));

  /** In a single-club build the home page opens only for signed-in users or after a forced navigation. */
  protected force(): void {
    this.appService.setForceNavigation(true);
  }

  protected publish(): void {
    void openPublishDialog(this.injector);
  }
}
