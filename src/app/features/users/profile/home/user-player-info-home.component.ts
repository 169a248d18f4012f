import { Component, computed, inject, input, resource } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ApiCalendarService } from '@communications/api-calendar.service';
import type { Id } from '@core/records';
import { DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { instantOf, isTraining } from '@features/calendar/shared/entries';
import { CancelledTrainings } from '@features/calendar/shared/grid/cancelled-trainings.service';
import { EntrySources } from '@features/calendar/shared/grid/entry-sources.service';
import type { EntrySource } from '@features/calendar/shared/grid/entry-sources.service';
import { LazyLoadImageDirective } from '@shared/images/lazy-load-image.directive';
import { injectDecimalMark, measureText } from '@shared/forms/typed-amount/amount-text';
import { AppLinkDirective } from '@shared/text/app-link.directive';
import { CapitalPipe } from '@shared/text/capital.pipe';
import { LabelPipe } from '@shared/text/label.pipe';
import { fulfilled } from '../player-teams';
import type { PlayerTeamItem } from '../player-teams';

/** How far ahead the next training and game are looked for. */
const daysAhead = 30;

/** A player in one of their teams, with the next training and game. */
@Component({
  selector: 'app-user-player-info-home',
  imports: [AppLinkDirective, CapitalPipe, LabelPipe, LazyLoadImageDirective, TranslatePipe],
  template: `
    @let member = teamInfo().userAsPlayer;
    @let team = '/team/' + teamInfo().teamInformation.id;
    <div class="line">
      <img appLazyLoadImage type="player" alt="" width="96" height="96" [src]="image()" />
      <div class="grow">
        <h3>
          {{ member.playerOne?.sportsName || teamInfo().teamInformation.editableName }}
          <span class="soft">{{ teamInfo().seasonTitle }}</span>
        </h3>
        <div class="facts">
          @if (teamInfo().position; as position) {
            <p>{{ 'module.user.profile_position' | translate | label }} {{ position | translate }}</p>
          }
          @if (member.userDataSeason?.height; as height) {
            <p>{{ 'global.common.height' | translate | label }} {{ measure(height) }}</p>
          }
          @let number = member.playerOne?.number ?? '';
          @if (number !== '') {
            <p>{{ 'global.common.dorsal' | translate | label }} {{ number }}</p>
          }
        </div>
      </div>
    </div>
    @for (entry of next.value(); track entry.heading) {
      <a class="next" [appLink]="entry.page">
        <span>{{ entry.heading | translate }}</span>
        <b>{{ entry.time | capital }}</b>
        {{ entrySources.titleOf(entry.event) }}
      </a>
    }
    <a [appLink]="team">{{ 'global.common.calendar' | translate }}</a>
  `,
  styleUrl: '../../person/person.scss',
  styles: `
    :host {
      gap: var(--space-3);
      grid-template-columns: repeat(auto-fit, minmax(min(100%, max(240px, 40%)), 1fr));
    }

    :host > :not(.next) {
      grid-column: 1 / -1;
      justify-self: start;
    }

    img {
      border-radius: var(--radius-s);
      object-fit: cover;
    }

    .facts {
      display: flex;
      flex-wrap: wrap;
      gap: 0 var(--space-4);
    }

    .next {
      display: grid;
      align-content: start;
      padding: var(--space-3) var(--space-4);
      border-radius: var(--radius-s);
      background: var(--today);
      color: inherit;
      text-decoration: none;

      span {
        color: var(--link-ink);
        font-size: var(--text-s);
      }
    }

    /* On a wide window the profile's heading shows the picture. */
    @media (min-width: 960px) {
      img {
        display: none;
      }
    }
  `,
})
export class UserPlayerInfoHomeComponent {
  private readonly apiCalendar = inject(ApiCalendarService);
  private readonly cancelled = inject(CancelledTrainings);
  private readonly dateService = inject(DateService);
  protected readonly entrySources = inject(EntrySources);
  private readonly imagesService = inject(ImagesService);

  private readonly decimalMark = injectDecimalMark();

  readonly teamInfo = input.required<PlayerTeamItem>();

  protected readonly measure = (height: number) => measureText(height, 'cm', this.decimalMark);
  protected readonly image = computed(() => {
    const {
      teamInformation: { clubId, id },
      userAsPlayer,
    } = this.teamInfo();
    return this.imagesService.getUserPlayerLogoMedium(
      clubId,
      id,
      userAsPlayer.id,
      userAsPlayer.playerOne?.imageId ?? '-1',
    );
  });

  protected readonly next = resource({
    params: () => this.teamInfo().teamInformation.id,
    loader: async ({ params: teamId }) => {
      const loadTrainings: EntrySource = ({ start, end }) =>
        this.apiCalendar.loadEventsOfType('trainings', [teamId], start, end);
      const found = await fulfilled([
        this.findNext('module.user.next_training', loadTrainings, teamId),
        this.findNext('module.user.next_game', this.entrySources.games([teamId]), teamId),
      ]);
      return found.flat();
    },
  });

  private async findNext(heading: string, load: EntrySource, teamId: Id) {
    const now = new Date();
    const end = new Date(now);
    end.setDate(end.getDate() + daysAhead);
    const window = { start: now.toISOString(), end: end.toISOString() };
    const events = await load(window);
    const toCome = events.filter(({ start }) => instantOf(start) > now);
    toCome.sort((a, b) => instantOf(a.start).getTime() - instantOf(b.start).getTime());
    const next = toCome.slice(0, 1);
    // Nobody waits for this, and `titleOf` tells the answer.
    void this.cancelled.find(next.filter(isTraining), window);
    return next.map((event) => ({
      heading,
      event,
      time: this.dateService.getLocalDate(instantOf(event.start), 'string', `dddd D MMMM${event.allDay ? '' : ', LT'}`),
      page: event.extendedProps.eventType === 'game' ? `/games/${event.id}` : `/team/${teamId}/calendar`,
    }));
  }
}
