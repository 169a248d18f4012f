import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import type { ActivatedRouteSnapshot, CanActivate } from '@angular/router';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id, SportPositionRecord, TeamMemberRecord } from '@core/records';
import { SectionsService } from '@core/services/sections.service';
import { navigationOf } from '@layout/guards/route-parameters';
import type { StartsEarly } from '@layout/guards/sequential.guard';

/** The members of a team, and the positions in all sports of the club. */
type Members = [TeamMemberRecord[], SportPositionRecord[]];

/**
 * Reads the players and coaches of a team. As a guard of the team's page it begins with that beside the team's record,
 * because both need only the id in the URL.
 */
@Injectable({ providedIn: 'root' })
export class RosterReads implements CanActivate, StartsEarly {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly router = inject(Router);
  private readonly sectionsService = inject(SectionsService);
  private early?: { team: Id; navigation?: number; player: Promise<Members>; coach: Promise<Members> };

  canActivate(): boolean {
    return true;
  }

  start({ params: { teamId: team }, firstChild }: ActivatedRouteSnapshot): () => Promise<boolean> {
    if (firstChild?.routeConfig?.path === 'roster') {
      const [player, coach] = [this.read('player', team), this.read('coach', team)];
      this.early = { team, navigation: navigationOf(this.router), player, coach };
      // The page tells of a failure, if it opens.
      Promise.all([player, coach]).catch(() => undefined);
    }
    return () => Promise.resolve(true);
  }

  /** Returns what the navigation to this very page has begun to read. */
  begun(kind: 'player' | 'coach', team: Id): Promise<Members> | undefined {
    const { early } = this;
    return early?.team === team && early.navigation === navigationOf(this.router) ? early[kind] : undefined;
  }

  read(kind: 'player' | 'coach', team: Id): Promise<Members> {
    const [role, type] = kind === 'player' ? (['players', 'PLA'] as const) : (['coaches', 'COA'] as const);
    const sports = [...new Set(this.sectionsService.getSections()?.map(({ sportId }) => sportId))];
    const positions = sports.length ? firstValueFrom(this.apiSectionsService.getPositions(sports, type)) : [];
    return Promise.all([this.apiTeamsService.getMembers(role, team), positions]);
  }
}
