/*
 * Fetches the rules of registrations and hands them to the judging function together with the
 * session's user, language and translator. The caller loads first and passes the records back for
 * judging, as the service keeps none of them.
 */
import { inject, Injectable } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { TeamService } from '@core/services/team.service';
import { unlessMissing } from '../payment/unless-missing';
import { checkUser, parseInscriptionProduct } from './eligibility';
import type { Candidate, InscriptionEligibility, Verdict } from './eligibility';

/** Loads the rules of registrations and judges people by them. The verdict only decides what a page offers. */
@Injectable({ providedIn: 'root' })
export class EligibilityService {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly teamService = inject(TeamService);
  private readonly translateService = inject(TranslateService);

  /**
   * The loads run side by side, yet the results keep the order of the ids, which decides where
   * judging stops. One failed load rejects the whole call.
   */
  load(ids: readonly Id[]): Promise<InscriptionEligibility[]> {
    return Promise.all(ids.map((id) => this.loadOne(id)));
  }

  /**
   * Inside the body, the bare name means the imported function, not this method, so nothing
   * recurses.
   */
  checkUser(records: readonly InscriptionEligibility[], person: Candidate, isApplicant = true): Verdict {
    return checkUser(records, person, isApplicant, {
      me: this.authService.getMe(),
      language: this.translateService.getCurrentLang(),
      translate: (key, values) => String(this.translateService.instant(key, values)),
    });
  }

  private async loadOne(id: Id): Promise<InscriptionEligibility> {
    const product = await unlessMissing(this.apiInscriptionsService.getPaymentDataInscription(id, true));
    // A record with only an id is passed over when people are judged.
    if (!product?.inscription) return { id };
    const { inscription } = product;
    // A public registration must end up with no teams here, because accessRules() passes teams on
    // without looking at the private flag.
    const teamIds = inscription.private ? (inscription.privateData?.teams ?? []) : [];
    const teams = teamIds.length ? await firstValueFrom(this.apiTeamsService.getTeamsByIds(teamIds)) : [];
    return {
      id,
      title: inscription.title,
      inscription,
      products: product.id === '-1' ? undefined : parseInscriptionProduct(product),
      teams: teams.map((team) => ({ id: team.id, name: this.teamService.getCustomTeamName(team, true) ?? '' })),
    };
  }
}
