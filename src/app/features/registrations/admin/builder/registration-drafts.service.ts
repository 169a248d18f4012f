/*
 * Puts together the drafts that the screens edit, from several requests to the platform. `blank`
 * starts a new registration, `whole` reads a stored one with its questions, and `generalData`
 * turns a record that is already at hand into a draft without questions. The first two use
 * `generalData` for the form and `questions` for the rest. Requests that do not depend on each
 * other run at the same time, and if one of them fails, the whole load fails, except for the
 * picture.
 */
import { HttpClient, HttpErrorResponse } from '@angular/common/http';
import { inject, Injectable, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loadSeasons, seasonForNew } from '@communications/seasons-resource';
import { readAsDataUrl } from '@core/data-url';
import type { Id, InscriptionRecord, InscriptionSchemasForEdit, SeasonRecord, TeamRecord } from '@core/records';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { ConditionTable } from './conditions/condition-table';
import { customSectionsOf } from './custom/custom-sections';
import type { CustomSection } from './custom/custom-sections';
import { FieldTables } from './fields/field-tables';
import type { FullDraft, Questions, RegistrationDraft } from './registration-draft';
import { registrationForm } from './registration-form';
import { registrationValues, teamIdsOf } from './registration-values';
import type { AccessTeamEntry } from './registration-values';

/**
 * The answer with a single record added, in the shape that `generalData` takes.
 */
type StoredRegistration = InscriptionSchemasForEdit & { record: Partial<InscriptionRecord> };

/** Loads all that the builder and the two editors show. */
@Injectable({ providedIn: 'root' })
export class RegistrationDrafts {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly http = inject(HttpClient);
  private readonly imagesService = inject(ImagesService);
  private readonly teamService = inject(TeamService);

  async blank(): Promise<FullDraft> {
    // The seasons must be there before `generalData` is called, because the new registration
    // starts with one of them. If none fits, it starts without a season.
    const [seasons, questions] = await Promise.all([loadSeasons(this.apiSeasonsService), this.questions()]);
    return { ...(await this.generalData({ seasonId: seasonForNew(seasons)?.id })), questions };
  }

  /** `before` are the custom sections that the user has started from. */
  async whole(id: Id, before?: readonly CustomSection[]): Promise<FullDraft> {
    // This has to come first: the record feeds the general data, and the same answer feeds the
    // questions.
    const stored = await this.stored(id);
    const [draft, questions] = await Promise.all([this.generalData(stored.record), this.questions(stored, before)]);
    return { ...draft, questions };
  }

  /** Reads a registration together with its questions. */
  private async stored(id: Id): Promise<StoredRegistration> {
    const reading = this.apiInscriptionsService.getInscriptionSchemas(id, true);
    const stored = (await firstValueFrom(reading)) as InscriptionSchemasForEdit;
    const { inscriptions, tutorNumber, prices: inscriptionPrice, images } = stored;
    // An answer without a registration is turned into a 404, so callers can treat it like any
    // other request for something that does not exist.
    if (!inscriptions[0]) throw new HttpErrorResponse({ status: 404 });
    // The pictures are listed by registration id. Only an entry for this one sets the field, which
    // later decides whether the picture is read at all.
    const inscriptionImage = images?.[id] ? id : undefined;
    // The tutor number, the prices and the picture stand beside the record in the answer, so they
    // are copied into it under the names that `generalData` and its helpers read.
    return { ...stored, record: { ...inscriptions[0], id, tutorNumber, inscriptionPrice, inscriptionImage } };
  }

  async generalData(record: Partial<InscriptionRecord>): Promise<RegistrationDraft> {
    // A record without an id is a new registration and gets null, which also keeps its picture
    // from being read.
    const { id = null, parentInscriptions, inscriptionImage } = record;
    const teamIds = teamIdsOf(record);
    // Without teams there is no request for them, and without a picture its value is an empty
    // string.
    const [seasons, teams, picture] = await Promise.all([
      firstValueFrom(this.apiSeasonsService.getSeasons()),
      teamIds.length ? firstValueFrom(this.apiTeamsService.getTeamsByIds(teamIds)) : [],
      id && inscriptionImage ? this.picture(id) : '',
    ]);
    const values = registrationValues(record, this.teamEntries(teamIds, teams, seasons), picture);
    return {
      id,
      form: registrationForm(values),
      hasPrices: values.prices.length > 0,
      seasons,
      parents: parentInscriptions ?? [],
    };
  }

  /** Reads the picture itself: another one has the same URL, so only this tells whether somebody has replaced it. */
  private picture(registration: Id): Promise<string> {
    // The time makes each address a new one, so the browser cannot answer with an older picture
    // from its cache.
    const address = `${this.imagesService.getInscriptionImageMedium(registration)}&v=${Date.now()}`;
    // If the download fails, the address takes the place of the content, so a missing picture does
    // not stop the draft from loading.
    return firstValueFrom(this.http.get(address, { responseType: 'blob' })).then(readAsDataUrl, () => address);
  }

  /**
   * Without `stored`, the fields start from the base schemas, and there are no custom sections and
   * no linked conditions. `before` lets a renamed section keep its id: if it held "Health" and
   * "Kit" and the platform now has "Health" and "Clothing", the second one gets the id "Kit".
   */
  private async questions(stored?: InscriptionSchemasForEdit, before?: readonly CustomSection[]): Promise<Questions> {
    const [sportSections, conditions, baseSchemas] = await Promise.all([
      firstValueFrom(this.apiSectionsService.getAllSections()),
      firstValueFrom(this.apiInscriptionsService.getCheckForms()),
      firstValueFrom(this.apiInscriptionsService.getBaseSchemas()),
    ]);
    return {
      sportSections,
      fields: new FieldTables(baseSchemas, stored),
      customSections: signal(customSectionsOf(stored?.auxForm, before)),
      conditions: new ConditionTable(conditions, stored?.inscriptionCheckForms ?? []),
    };
  }

  /** A team that is not found stays in the list: dropping the last one would open the registration to every team. */
  private teamEntries(ids: Id[], teams: TeamRecord[], seasons: SeasonRecord[]): AccessTeamEntry[] {
    // Goes through the ids and not the teams, so the order stays and no id is lost. With the ids 4
    // and 9 and only team 4 found, the second entry is called "#9" and has no season.
    return ids.map((id) => {
      const team = teams.find((found) => found.id === id);
      const season = seasons.find((one) => one.id === team?.seasonId)?.title;
      return { id, name: (team && this.teamService.getTeamGameName(team, true)) ?? `#${id}`, season };
    });
  }
}
