import { computed, inject, resource, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { followRecords } from '@core/requests/record-changes';
import type { Id, SportPositionRecord, TeamMemberRecord, TeamRecord } from '@core/records';
import { SectionsService } from '@core/services/sections.service';
import { positionKey } from '../member-names';

/** What a row needs besides its member. */
export interface RowContext {
  team: Pick<TeamRecord, 'id' | 'clubId'>;
  /** Returns the translated name of a position, or "-". */
  position(id: Id | null | undefined): string;
  /** Stands for a member whose name is withheld. */
  privateName: string;
}

type RowOf<Row> = (member: TeamMemberRecord, context: RowContext) => Row;

/** Loads a team's players and coaches as rows, each list on its own. Call it in a field initializer. */
export function teamRoster<Player, Coach>(team: TeamRecord, playerRow: RowOf<Player>, coachRow: RowOf<Coach>) {
  const apiSectionsService = inject(ApiSectionsService);
  const apiTeamsService = inject(ApiTeamsService);
  const sectionsService = inject(SectionsService);
  const translate = inject(TranslateService);

  /** A team without a known section, such as a rival, has no positions. */
  async function loadPositions(type: 'PLA' | 'COA'): Promise<SportPositionRecord[]> {
    const isOwn = ({ id }: { id: Id }) => id === team.sectionId;
    const section =
      sectionsService.getSections()?.find(isOwn) ??
      (await firstValueFrom(apiSectionsService.getAllSections())).find(isOwn);
    return section ? firstValueFrom(apiSectionsService.getPositions([section.sportId], type)) : [];
  }

  function list<Row>(kind: 'player' | 'coach', rowOf: RowOf<Row>) {
    // Unlike `reload()`, a new parameter also replaces a load that is still running.
    const revision = signal(0);
    const loaded = resource({
      params: revision,
      loader: () =>
        Promise.all([
          apiTeamsService.getMembers(kind === 'player' ? 'players' : 'coaches', team.id),
          loadPositions(kind === 'player' ? 'PLA' : 'COA'),
        ]),
    });
    const rows = computed(() => {
      if (!loaded.hasValue()) return null;
      const [members, positions] = loaded.value();
      const position = (id: Id | null | undefined) => translate.instant(positionKey(kind, positions, id) ?? '-');
      const privateName = translate.instant(
        kind === 'player' ? 'module.teams.private_player' : 'module.user.private_name',
      );
      return members.map((member) => rowOf(member, { team, position, privateName }));
    });
    return {
      rows,
      isLoading: loaded.isLoading,
      error: loaded.error,
      reload: () => revision.update((count) => count + 1),
    };
  }

  const roster = { players: list('player', playerRow), coaches: list('coach', coachRow) };
  for (const part of [roster.players, roster.coaches]) followRecords(['team', 'person'], () => part.reload());
  return roster;
}
