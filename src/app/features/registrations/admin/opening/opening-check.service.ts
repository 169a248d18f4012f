import { inject, Injectable, Injector } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiStoreService } from '@communications/api-store.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { dayOf } from '@core/days/dates';
import type { Id, InscriptionRecord, ShopProductRecord } from '@core/records';
import { errorStatus } from '@core/requests/api-error';
import { teamIdsOf } from '../builder/registration-values';
import { openOpeningQuestion } from './open-question';
import type { OpeningAnswer } from './open-question';
import type { FormerParts } from './former-parts';

interface Opening {
  /** What is about to be saved together with the registration's being shown. */
  changes?: Partial<Pick<InscriptionRecord, 'title' | 'seasonId' | 'finalDate' | 'private' | 'privateData'>>;
  hasLinks?: boolean;
}

/** Asks before a registration is shown that may still have dues, places or dates of last season. */
@Injectable({ providedIn: 'root' })
export class OpeningCheck {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiStoreService = inject(ApiStoreService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly injector = inject(Injector);

  /** Returns undefined if the user does not want the registration to be shown yet. */
  async ask(id: Id, { changes, hasLinks = false }: Opening = {}): Promise<OpeningAnswer | undefined> {
    const { title, parts } = await this.read(id, changes);
    return Object.keys(parts).length ? openOpeningQuestion(this.injector, { title, parts, hasLinks }) : 'show';
  }

  /** Returns the titles of those that may have kept something. */
  async titlesOfFormer(ids: readonly Id[]): Promise<string[]> {
    const all = await Promise.all(ids.map((id) => this.read(id)));
    return all.flatMap(({ title, parts }) => (Object.keys(parts).length ? [title] : []));
  }

  private async read(id: Id, changes?: Opening['changes']): Promise<{ title: string; parts: FormerParts }> {
    const [{ formerPartsOf }, stored, product, seasons] = await Promise.all([
      // It brings in the library of recurring dues.
      import('./former-parts'),
      firstValueFrom(this.apiInscriptionsService.getInscriptionForm(id)),
      this.productOf(id),
      firstValueFrom(this.apiSeasonsService.getSeasons()),
    ]);
    const registration = { ...stored, ...changes };
    const teamIds = registration.private ? teamIdsOf(registration) : [];
    const teams = teamIds.length ? await firstValueFrom(this.apiTeamsService.getTeamsByIds(teamIds)) : [];
    const parts = formerPartsOf({ registration, product, teams, seasons }, dayOf(new Date()));
    return { title: registration.title, parts };
  }

  private async productOf(id: Id): Promise<ShopProductRecord | null> {
    try {
      return await firstValueFrom(this.apiStoreService.getProductOfInscription(id));
    } catch (error) {
      if (errorStatus(error) === 404) return null;
      throw error;
    }
  }
}
