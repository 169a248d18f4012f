import { computed, inject, resource } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { followRecords, readAgain } from '@core/requests/record-changes';
import type { Id, TeamMemberRecord, TeamRecord } from '@core/records';
import { SectionsService } from '@core/services/sections.service';
import { positionKey } from '../member-names';
import { RosterReads } from './roster-reads.service';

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
  const reads = inject(RosterReads);
  const sectionsService = inject(SectionsService);
  const translate = inject(TranslateService);

  function list<Row>(kind: 'player' | 'coach', rowOf: RowOf<Row>) {
    const begun = reads.begun(kind, team.id);
    const loaded = resource({
      loader: ({ previous }) => (previous.status === 'idle' && begun) || reads.read(kind, team.id),
    });
    followRecords(['team', 'person'], () => readAgain(loaded));
    const rows = computed(() => {
      if (!loaded.hasValue()) return null;
      const [members, known] = loaded.value();
      // A team without a known section, such as a rival, has no positions.
      const positions = sectionsService.getSections()?.some(({ id }) => id === team.sectionId) ? known : [];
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
      reload: () => loaded.reload(),
    };
  }

  return { players: list('player', playerRow), coaches: list('coach', coachRow) };
}
