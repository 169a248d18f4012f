/*
 * Keeps the choice as a chain of signals: the loaded club gives the season and the sections, these
 * give the list of teams, and the ticked teams decide whether the roles may stay. The linked
 * signals can be set by the user and are worked out again when their source changes. The
 * description puts the outcome into words, and reset clears the ticks before it loads the club
 * anew.
 */
import { computed, inject, Injectable, linkedSignal, resource } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, RoleCode, TeamListEntry } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import type { TickGroup } from './tick-list.component';

const allRoles: RoleCode[] = ['ADM', 'ACC', 'EDI', 'COO', 'COA', 'MEM', 'TUT', 'PLA', 'TFN', 'FAN'];
/**
 * What a sender who is not a club administrator may choose from.
 */
const teamRoles: RoleCode[] = ['COA', 'TUT', 'PLA'];
/** The description names so many teams and counts the others. */
const namedTeams = 5;

/** Holds the choice of season, sections, teams and roles that a bulk notification goes to. */
@Injectable()
export class Audience {
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly translate = inject(TranslateService);
  /**
   * Read once, so the offered roles and the checks below stay the same for the life of the
   * instance.
   */
  private readonly isAdministrator = this.authService.isClubAdministrator();

  readonly club = resource({ loader: () => this.loadClub() });
  private readonly sections = computed(() => (this.club.hasValue() ? this.club.value().sections : []));

  /**
   * Starts with the season to show. A newly loaded club sets it back to that, whatever was picked
   * before.
   */
  readonly seasonId = linkedSignal(() => (this.club.hasValue() ? this.club.value().shownSeason?.id : undefined));
  readonly sectionGroups = computed<TickGroup[]>(() => [{ items: this.sections() }]);
  /** A club's only section is always ticked. */
  readonly sectionIds = linkedSignal(() => (this.sections().length === 1 ? [this.sections()[0].id] : []));

  readonly teams = rxResource({
    params: () => {
      const seasonId = this.seasonId();
      // Ticked sections 3 and 7 give '3,7'. With none ticked the join is empty and '-1' is sent,
      // which keeps that case apart from a club without sections, where the value is undefined.
      const sections = this.sections().length ? this.sectionIds().join() || '-1' : undefined;
      // Without a season there are no params, so no request is sent and teamGroups stays null.
      return seasonId ? { seasonId, sections } : undefined;
    },
    stream: ({ params }) => this.apiTeamsService.getClubTeams(params.seasonId, undefined, 'all', params.sections),
  });
  /**
   * Null means that the teams are not known yet, unlike groups without items.
   */
  readonly teamGroups = computed(() => (this.teams.hasValue() ? this.grouped(this.teams.value()) : null));
  /** Teams that are still listed after a reload keep their tick. */
  readonly teamIds = linkedSignal<TickGroup[] | null, Id[]>({
    source: this.teamGroups,
    // While the groups are null the ticks stay untouched, so they survive the loading. Once the
    // list is there, only listed ids remain: ticks 4 and 9 with teams 4 and 5 leave 4.
    computation: (groups, previous) => {
      const ticked = previous?.value ?? [];
      return groups?.flatMap(({ items }) => items.map(({ id }) => id).filter((id) => ticked.includes(id))) ?? ticked;
    },
  });

  readonly roleGroups: TickGroup[] = [
    { items: (this.isAdministrator ? allRoles : teamRoles).map((id) => ({ id, name: `global.roles.${id}` })) },
  ];
  /**
   * For an administrator the ticks alone count. Others also need the loaded list, so they are
   * offered no roles while it loads.
   */
  private readonly hasTeams = computed(
    () => this.teamIds().length > 0 && (this.isAdministrator || !!this.teamGroups()),
  );
  readonly offersRoles = computed(() => this.isAdministrator || this.hasTeams());
  /** Roles without a team reach the whole club, so they go with the last ticked team. */
  readonly roles = linkedSignal<boolean, string[]>({
    source: this.hasTeams,
    // Only the step from some teams to none empties the roles. Roles that an administrator picked
    // before any team stay when the first team is ticked.
    computation: (hasTeams, previous) => (previous && (hasTeams || !previous.source) ? previous.value : []),
  });
  /** A section lists its teams and is not sent itself. */
  readonly lacksSection = computed(() => this.sections().length > 0 && !this.sectionIds().length);

  /** The chosen people in words. */
  readonly description = computed(() => {
    // Team names are used as they stand, while the names of roles are translation keys and are
    // translated in the next step.
    const [teams, roles] = [this.namesOf(this.teamGroups() ?? [], this.teamIds()), this.roles()];
    const roleNames = this.namesOf(this.roleGroups, roles).map((key) => this.translate.instant(key));
    // In summer a coach has last season's team and the new one, often of the same name.
    const season = teams.length ? this.club.value()!.seasons.filter(({ id }) => id === this.seasonId()) : [];
    if (!teams.length) teams.push(this.translate.instant('module.notification.whole_club'));
    // The splice cuts the list after the fifth name and returns the rest: of eight teams five
    // stay, and others is 3.
    const others = teams.splice(namedTeams).length;
    if (others) teams.push(this.translate.instant('global.state.and_more', { count: others }));
    return [roleNames, teams, season.map(({ title }) => title)]
      .filter(({ length }) => length)
      .map((names) => names.join(', '))
      .join(' · ');
  });

  /** Returns to the state on entry. */
  reset(): void {
    this.teamIds.set([]);
    // Needed besides the teams, because roles chosen without any team would outlast an empty team
    // list.
    this.roles.set([]);
    // The new value makes seasonId and sectionIds start over, and the teams follow from them.
    this.club.reload();
  }

  private async loadClub() {
    // The three requests run side by side, and if one fails the whole resource is in error.
    const [seasons, shownSeason, sections] = await Promise.all([
      firstValueFrom(this.apiSeasonsService.getSeasons()),
      this.apiSeasonsService.getSeasonToShow(),
      firstValueFrom(this.apiSectionsService.getAllSections()),
    ]);
    return { seasons, shownSeason, sections: [...sections] };
  }

  private namesOf(groups: readonly TickGroup[], ticked: readonly string[]): string[] {
    return groups.flatMap(({ items }) => items.filter(({ id }) => ticked.includes(id)).map(({ name }) => name));
  }

  /**
   * Makes one group per section, even when it has no teams to offer. With no section or a single
   * one the heading is left out, and a team whose section is not among the club's does not appear.
   */
  private grouped(entries: readonly TeamListEntry[]): TickGroup[] {
    const offered = entries.filter(({ team }) => this.mayNotify(team.id));
    const itemsOf = (list: TeamListEntry[]) => list.map(({ team }) => ({ id: team.id, name: team.editableName }));
    const sections = this.sections();
    if (!sections.length) return [{ items: itemsOf(offered) }];
    return sections.map(({ id, name }) => ({
      heading: sections.length > 1 ? name : undefined,
      items: itemsOf(offered.filter(({ sectionId }) => sectionId === id)),
    }));
  }

  /** Coaches and coordinators write only to their own teams. */
  private mayNotify(teamId: Id): boolean {
    // Users for whom isCoachClub is false pass without a look at their roles. For the others a
    // missing profile or a role without teams means no.
    if (this.isAdministrator || !this.authService.isCoachClub()) return true;
    const roles = this.authService.getMe()?.roles.filter(({ code }) => code === 'COA' || code === 'COO') ?? [];
    return roles.some(({ teamRole }) => teamRole?.some((held) => held.teamId === teamId));
  }
}
