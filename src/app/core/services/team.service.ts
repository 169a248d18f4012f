import { inject, Injectable } from '@angular/core';
import { live } from '../live';
import type { CompetitionRecord, Id, SeasonRecord, SportSectionRecord, TeamRecord } from '../records';
import { onClubChange } from './club-scope.service';
import { ClubsService } from './clubs.service';
import { EventStream } from './event-stream';
import { ImagesService } from './images.service';
import { mediaSubjects, SeoNamesService } from './seo-names.service';
import { withItem, withoutItem } from './slots';

/** A team as the screens hold it; `owner` tells whether the current club owns it, `category` names its competition. */
export type HeldTeam = TeamRecord & { owner?: boolean; category?: string };

/** Events between the team screens; features declare their own here, as on the application's bus. */
export interface TeamEvents {
  /** The teams of the season, section or competition now shown. */
  change: {
    season: SeasonRecord;
    section?: SportSectionRecord | null;
    /** The id "-1" means all competitions. */
    competition?: Pick<CompetitionRecord, 'id'> | null;
    teams?: unknown;
  };
}

type Names = Partial<Pick<TeamRecord, 'editableName' | 'name' | 'febName' | 'clubId'>> & {
  teamClub?: { clubId: Id };
  club?: { id: Id };
};

const subjects: Record<string, string[]> = {
  ...mediaSubjects,
  calendar: ['global.title.calendar'],
  games: ['global.common.games'],
  standings: ['global.common.classification'],
  members: ['global.navbar.navtabs.roster'],
  publications: ['global.common.publications'],
};

/**
 * Holds the teams of the open pages, one per slot. Guards fill a slot before its screen opens and clear it when the
 * screen is left.
 */
@Injectable({ providedIn: 'root' })
export class TeamService extends EventStream<TeamEvents> {
  private readonly clubsService = inject(ClubsService);
  private readonly imagesService = inject(ImagesService);
  private readonly seoNamesService = inject(SeoNamesService);

  private readonly state = live({
    team: [] as (HeldTeam | null)[],
    teamId: ['-1'] as Id[],
    actualPos: 0,
    backUrl: '',
    announced: null as TeamEvents['change'] | null,
  });

  constructor() {
    super();
    onClubChange(() =>
      Object.assign(this.state, { team: [], teamId: ['-1'], actualPos: 0, backUrl: '', announced: null }),
    );
    this.subscribe('change', (change) => (this.state.announced = change));
  }

  /** Returns the last "change" event, for side widgets that are created after it was sent. */
  getAnnounced(): TeamEvents['change'] | null {
    return this.state.announced;
  }

  setTeamId(id: Id, pos = this.state.actualPos): void {
    this.state.teamId = withItem(this.state.teamId, pos, id);
  }

  /** Returns "-1" if there is no team. */
  getTeamId(pos = this.state.actualPos): Id {
    return this.state.teamId[pos];
  }

  setActualPos(pos = 0): void {
    this.state.actualPos = pos;
  }

  /** An emptied slot keeps its position, with the team id "-1". */
  setData(team: HeldTeam | null = null, pos = this.state.actualPos): void {
    this.state.team = withItem(this.state.team, pos, team);
    this.setTeamId(team?.id ?? '-1', pos);
  }

  /** Removes a slot; the later ones move down. */
  removeSlot(pos: number): void {
    this.state.team = withoutItem(this.state.team, pos);
    this.state.teamId = withoutItem(this.state.teamId, pos);
  }

  getData(pos = this.state.actualPos): HeldTeam | null {
    return this.state.team[pos] ?? null;
  }

  isTeamFeatured(pos = this.state.actualPos): boolean {
    return !!this.getData(pos)?.isFeatured;
  }

  setUrl(address: string): void {
    this.state.backUrl = address;
  }

  getUrl(): string {
    return this.state.backUrl;
  }

  /** With `ownName`, prefers the club's name for its own teams. Otherwise prefers the name used in competitions. */
  getCustomTeamName(team: Names, ownName = false): string | undefined {
    const club = this.clubsService.getClubId();
    const isOwn = team.teamClub ? team.teamClub.clubId === club : team.clubId === club || team.club?.id === club;
    const { editableName, name, febName } = team;
    return (ownName && isOwn ? editableName || name || febName : febName || name || editableName) || undefined;
  }

  getTeamGameName(team: Names, ownName = false): string | undefined {
    return this.getCustomTeamName(team, ownName);
  }

  setMeta(url: string, kind = 'home', season: SeasonRecord | null = null, pos = this.state.actualPos): void {
    const team = this.getData(pos);
    const name = (team && this.getCustomTeamName(team)) ?? '';
    const texts = () => this.pageTexts(kind, name, (team ? team.season : season)?.title ?? '');
    const image = team?.imageId
      ? this.imagesService.getTeamUrlImageLarge(team.imageId, team.id)
      : this.imagesService.seoImage();
    this.seoNamesService.setMeta({ title: () => texts()[0], description: () => texts()[1], image, url });
  }

  private pageTexts(kind: string, team: string, seasonTitle: string): [title: string, description: string] {
    const seo = this.seoNamesService;
    const season = `${seo.text('global.common.season')} ${seasonTitle}`;
    const inSeason = (title: string, subject: string): [string, string] => [
      `${title} - ${season}`,
      `${seo.subjectOf(subject, this.clubsService.getClubPublicName())}. ${season}`,
    ];
    switch (kind) {
      case 'home':
        return inSeason(team, `${seo.text('global.common.team')} ${team}`);
      case 'select':
        return inSeason(seo.text('global.title.team_selector'), seo.text('global.title.team_selector_long'));
      case 'inscriptions':
        return [seo.text('global.navigation.registrations'), seo.text('global.title.club_registrations')];
    }
    if (!subjects[kind]) return ['', ''];
    const { title, description } = seo.textsAbout(team, subjects[kind]);
    return kind === 'photos' ? [`${title()} - ${season}`, description()] : inSeason(title(), description());
  }
}
