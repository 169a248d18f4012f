import { inject, Injectable } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiSectionsService } from '@communications/api-sections.service';
import type { Id } from '@core/records';
import { ClubsService } from '@core/services/clubs.service';
import { positionKey } from '../cells/cell-texts';
import type { Choice } from './sports-fields';

export type MemberRole = 'player' | 'coach';

/** Finds the positions of a section's sport. Each screen provides its own, and asks once for each sport and role. */
@Injectable()
export class SportPositions {
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly clubsService = inject(ClubsService);
  private readonly lists = new Map<string, Promise<Choice[]>>();

  /** Returns nothing for a section that is not the club's. */
  async choicesOf(sectionId: Id | null | undefined, kind: MemberRole): Promise<Choice[]> {
    const sportId = sectionId && (await this.sportOf(sectionId));
    if (!sportId) return [];
    const key = `${kind} ${sportId}`;
    const list = this.lists.get(key) ?? this.load(sportId, kind);
    this.lists.set(key, list);
    list.catch(() => this.lists.delete(key));
    return list;
  }

  /** Returns the catalogue key of a player's position, or "" if it cannot be named. */
  async titleOf(sectionId: Id | null | undefined, positionId: Id | null | undefined): Promise<string> {
    if (!positionId) return '';
    const choices = await this.choicesOf(sectionId, 'player').catch(() => []);
    return choices.find(({ id }) => id === String(positionId))?.title ?? '';
  }

  private async load(sportId: Id, kind: MemberRole): Promise<Choice[]> {
    const positions = await firstValueFrom(
      this.apiSectionsService.getPositions(sportId, kind === 'player' ? 'PLA' : 'COA'),
    );
    return positions.map(({ id, code }) => ({ id, title: positionKey(kind, code) }));
  }

  private async sportOf(sectionId: Id): Promise<Id | undefined> {
    const section =
      this.clubsService.findSectionById(sectionId) ??
      (await firstValueFrom(this.apiSectionsService.getAllSections())).find(({ id }) => id === sectionId);
    return section?.sportId ?? undefined;
  }
}
