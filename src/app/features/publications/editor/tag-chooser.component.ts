/*
 * Lets the user pick teams, categories or games and adds each choice to the `PublicationTags`
 * object passed in. The `open` input decides which list is shown and, through `opened`, which
 * resources may load. Each resource turns its records into the same `Choice` shape, so `options`
 * can fill one select for every kind. A selection goes through `choose`, which changes the shared
 * tags and then notifies the parent.
 */
import { Component, computed, inject, input, linkedSignal, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { from, map, switchMap } from 'rxjs';
import { ApiGameService } from '@communications/api-game.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { gamesSince, playedOn } from '@core/days/dates';
import type { GameRecord } from '@core/records';
import { underSections } from '@core/team-sections';
import { ClubsService } from '@core/services/clubs.service';
import type { ClubLanguage } from '@core/services/clubs.service';
import { DateService } from '@core/services/date.service';
import { TeamService } from '@core/services/team.service';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import type { SelectChoice } from '@shared/forms/select-field.component';
import { IconButtonComponent } from '@shared/icon-button.component';
import { injectRangeText } from '@shared/text/day-range';
import { LabelPipe } from '@shared/text/label.pipe';
import { categoryChoices, tagIcons } from './publication-tags';
import type { Choice, PublicationTags, TagKind } from './publication-tags';

/** Shows a publication's teams, categories and games, and a list for selecting more. */
@Component({
  selector: 'app-tag-chooser',
  imports: [IconButtonComponent, LabelPipe, LoadStateComponent, SelectFieldComponent, TranslatePipe],
  templateUrl: './tag-chooser.component.html',
  styleUrl: './tag-chooser.component.scss',
})
export class TagChooserComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubsService = inject(ClubsService);
  private readonly teamService = inject(TeamService);
  private readonly dateService = inject(DateService);
  private readonly rangeText = injectRangeText();
  protected readonly icons = tagIcons;
  protected readonly labels: Record<TagKind, string> = {
    team: 'global.common.teams',
    category: 'global.common.category',
    game: 'global.common.games',
  };

  readonly tags = input.required<PublicationTags>();
  /** The kind of tag being selected. */
  readonly open = input<TagKind | null>(null);
  /** The language of the publication, in which the categories are offered. */
  readonly language = input<ClubLanguage>();
  readonly changed = output();

  /** The offset in weeks from the current week. */
  protected readonly week = signal(0);
  private readonly range = computed(() => {
    // Weeks are counted in UTC, so the user's time zone does not move their boundaries. Week 0 is
    // the current one and -1 the one before.
    const monday = this.dateService.getMoment().utc().startOf('isoWeek').add(this.week(), 'week');
    return { monday, sunday: monday.endOf('isoWeek') };
  });
  protected readonly weekText = computed(() => {
    const { monday, sunday } = this.range();
    return this.rangeText({ first: monday.format('YYYY-MM-DD'), last: sunday.format('YYYY-MM-DD') });
  });

  /** Lists are fetched when they are first opened, and kept. */
  private readonly opened = linkedSignal<TagKind | null, readonly TagKind[]>({
    source: this.open,
    // Kinds are added and not removed: opening teams, closing, then opening games gives ['team',
    // 'game']. Opening teams again adds a duplicate, which does no harm because only `includes`
    // reads the list.
    computation: (kind, before) => [...(before?.value ?? []), ...(kind ? [kind] : [])],
  });
  /**
   * `opened` is a new array after each change, but this yields a plain boolean that stays true.
   * The resources therefore do not reload when another kind is opened.
   */
  private readonly isOpened = (kind: TagKind) => computed(() => this.opened().includes(kind));
  private readonly wantsTeams = this.isOpened('team');
  private readonly wantsCategories = this.isOpened('category');
  private readonly wantsGames = this.isOpened('game');

  private readonly teams = rxResource({
    // Undefined params keep the resource idle. Once teams have been wanted, the value stays true,
    // so reopening the list fetches nothing.
    params: () => this.wantsTeams() || undefined,
    stream: () =>
      from(this.apiSeasonsService.getSeasonToShow()).pipe(
        switchMap((season) => this.apiTeamsService.getClubTeams(season?.id)),
        map((entries) =>
          underSections(
            entries.map(({ team, sectionId }) => ({
              ...{ kind: 'team' as const, id: team.id, sectionId },
              name: this.teamService.getCustomTeamName(team, true) ?? '',
            })),
            this.clubsService.getClubData()?.section,
          ),
        ),
      ),
  });
  private readonly categories = rxResource({
    // Waits until both the list is opened and a language is known, and loads again when the
    // language changes.
    params: () => (this.wantsCategories() ? this.language() : undefined),
    stream: ({ params: { id: languageId, language } }) =>
      this.apiPublicationsService.clubCategories('true', false, language.code, languageId).pipe(map(categoryChoices)),
  });
  private readonly games = rxResource({
    // Depends on the range, so each change of week loads that week's games once the list has been
    // opened.
    params: () => (this.wantsGames() ? this.range() : undefined),
    stream: ({ params: { monday, sunday } }) =>
      this.apiGameService
        .getGamesByClub(this.clubsService.getClubId(), null, gamesSince(monday.toISOString()), sunday.toISOString())
        .pipe(map(({ games }) => (games ?? []).map((game) => this.choiceOf(game)))),
  });
  /**
   * Keyed by kind, so that the open kind picks its resource directly.
   */
  protected readonly lists = { team: this.teams, category: this.categories, game: this.games };
  protected readonly options = computed(() => {
    const kind = this.open();
    // Gives an empty list while no kind is open or the resource has no value yet.
    const choices: readonly Choice[] = (kind && this.lists[kind].value()) || [];
    return choices.map((choice): SelectChoice => {
      const { name, isSubCategory, details, heading } = choice;
      // The whole choice serves as the option's id, so the select's value can go to `choose`
      // without a lookup. A subcategory named 'Cadet' is shown as '-- Cadet'.
      return { id: choice, name: isSubCategory ? `-- ${name}` : name, details, heading };
    });
  });
  protected readonly select = new FormControl<Choice | null>(null);

  private readonly hasCompetitions = computed(
    () => this.clubsService.getClubData()?.clubModules?.competition === 'active',
  );
  /**
   * Teams and categories are offered to every club, but games only if its competition module is
   * active.
   */
  protected readonly isOffered = computed(() => this.open() !== 'game' || this.hasCompetitions());

  /** Adds the tag and clears the select for the next one. */
  protected choose(choice: Choice): void {
    // The select is only a trigger and keeps no value; the chosen tags live in `tags`.
    this.select.reset();
    this.tags().add(choice);
    // Emitted after adding, so that a listener already finds the new tag.
    this.changed.emit();
  }

  private choiceOf({ id, localTeam, visitorTeam, competition, date }: GameRecord): Choice {
    const [local, visitor] = [localTeam, visitorTeam].map((team) => this.teamService.getTeamGameName(team));
    // `isTimed` decides the format below: 'LLLL' includes the time of day, while 'dddd, LL' gives
    // only the weekday and date.
    const { start, isTimed } = playedOn(date);
    const when = this.dateService.getLocalDate(start, 'string', isTimed ? 'LLLL' : 'dddd, LL');
    // A missing competition leaves an empty string, so the date stays the second detail. Teams
    // 'Faro' and 'Puerto' give 'Faro vs Puerto'.
    return { kind: 'game', id, name: `${local} vs ${visitor}`, details: [competition?.name ?? '', when] };
  }
}
