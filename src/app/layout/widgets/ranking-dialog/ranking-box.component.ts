/*
 * Loads the points ranking of the current club and turns it into numbered rows. A change of the
 * limit or of the extra user loads it again, and the rows also tell the parent whether the list is
 * empty.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiUsersService } from '@communications/api-users.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { PersonComponent } from '@shared/people/person.component';
import { ForCountPipe } from '@shared/text/for-count.pipe';
import { reloadAside } from '../aside-reload';

/** Lists the users with the most achievement points. */
@Component({
  selector: 'app-ranking-box',
  imports: [ForCountPipe, LoadStateComponent, PersonComponent, TranslatePipe],
  templateUrl: './ranking-box.component.html',
  styleUrl: './ranking-box.component.scss',
})
export class RankingBoxComponent {
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly clubsService = inject(ClubsService);

  readonly maxUsers = input(10);
  /** A user who is always listed, whatever their rank. */
  readonly userId = input<Id>('-1');
  readonly isClosable = input(false);
  /**
   * The box does not remove itself; its parent has to act on this event.
   */
  readonly closed = output();

  protected readonly ranking = rxResource({
    params: () => ({ club: this.clubsService.getClubId(), limit: this.maxUsers(), user: this.userId() }),
    stream: ({ params: { club, limit, user } }) => this.apiUsersService.getUsersPoints(club, limit, user),
  });

  /**
   * A rank from the server takes precedence; without one the place in the list counts, so the
   * first entry gets 0 + 1 = 1. Null while there is no value to show.
   */
  protected readonly rows = computed(() =>
    this.ranking.hasValue()
      ? this.ranking.value().map(({ user, points, ranking }, place) => ({
          user,
          position: ranking ?? place + 1,
          points,
        }))
      : null,
  );
  /**
   * Stays false until a ranking has loaded, because null rows have no length to compare.
   */
  readonly isEmpty = computed(() => this.rows()?.length === 0);

  constructor() {
    reloadAside(() => 'left', { content: this.rows });
  }
}
