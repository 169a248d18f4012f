/*
 * Gathers a person's details into cards, each fed by rows of labels and values that the methods
 * below build from records. Three resources drive the page: the user record and the team data
 * start independently, while the addresses wait for the record, because their place ids come from
 * it. Once the record is there, addresses and teams show their own load state, so a slow or failed
 * request for them leaves the other cards visible. Rows may hold missing values, since the card
 * component drops them.
 */
import { Component, inject, resource } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiCountriesService } from '@communications/api-countries.service';
import { loaded } from '@core/loaded';
import { emailOf, fullNameOf } from '@core/people';
import type { Id, Place, UserAddress, UserRecord } from '@core/records';
import { GlobalVars } from '@globals/globals.variable';
import { kilogramsOf } from '@core/weights';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { injectDecimalMark, measureText } from '@shared/forms/typed-amount/amount-text';
import { injectPerson, userReader } from '../../person/person';
import { identityDocuments, phoneOf } from '../../settings/forms/user-forms';
import { SportPositions } from '../../sports-data/sport-positions.service';
import { playerTeamsReader } from '../player-teams';
import type { PlayerTeamItem } from '../player-teams';
import { InfoBlockComponent } from './info-block.component';
import type { InfoRow } from './info-block.component';

/**
 * Typed by the record's own gender values, so a value added to that type does not compile until it
 * has a text here.
 */
const genders: Record<UserRecord['gender'], string> = {
  male: 'global.common.male',
  female: 'global.common.female',
  other: 'global.common.other',
};

/** What the club knows of a person, on one page: identity, contact, club data and each team's player data. */
@Component({
  selector: 'app-user-player-info',
  imports: [InfoBlockComponent, LoadStateComponent, TranslatePipe],
  providers: [SportPositions],
  template: `
    @if (record.hasValue()) {
      <div class="columns">
        <div class="stack">
          <app-info-block
            [heading]="'module.user.personal_data' | translate"
            [rows]="identityRows(record.value())"
            [editLink]="settings + '/personalData'"
          />
          <app-info-block
            [heading]="'module.user.contact_data' | translate"
            [rows]="contactRows(record.value())"
            [editLink]="settings + '/contact'"
          />
          @if (addresses.hasValue()) {
            @for (rows of addresses.value(); track $index) {
              <app-info-block
                [heading]="
                  ($count > 1 ? 'module.user.direction_number' : 'global.common.direction')
                    | translate: { number: $index + 1 }
                "
                [rows]="rows"
                [editLink]="settings + '/contact'"
              />
            }
          } @else {
            <app-load-state size="small" [of]="addresses" />
          }
        </div>
        <div class="stack">
          <app-info-block
            editText="module.user.edit_club_information"
            [heading]="'module.user.club_information' | translate"
            [rows]="clubRows(record.value())"
            [editLink]="settings + '/club'"
          />
          @if (played.hasValue()) {
            @for (item of played.value(); track item.teamInformation.id) {
              <app-info-block [heading]="item.teamInformation.name" [rows]="teamRows(item)" />
            }
          } @else {
            <app-load-state size="small" [of]="played" />
          }
        </div>
      </div>
    } @else {
      <app-load-state [of]="record" />
    }
  `,
  styleUrl: '../../person/person.scss',
})
export default class UserPlayerInfoComponent {
  private readonly apiCountriesService = inject(ApiCountriesService);
  private readonly globalVars = inject(GlobalVars);
  private readonly translate = inject(TranslateService);
  private readonly person = injectPerson();
  private readonly decimalMark = injectDecimalMark();

  /**
   * Base of the edit links, read once when the component is created. The template adds the form's
   * name, which gives for example /user/u1/settings/contact.
   */
  protected readonly settings = `/user/${this.person.user.username}/settings`;
  /**
   * The whole page waits for this record: until it has a value, one load state stands in place of
   * all the cards.
   */
  protected readonly record = resource({ loader: userReader(this.person, 'documentation', 'address', 'club') });
  /**
   * Needs the person's id alone, so it does not wait for the record. The reader injects
   * SportPositions, which this component provides. A team whose own request fails is left out
   * without an error; if the list of teams itself rejects, the load state appears instead.
   */
  protected readonly played = resource({ loader: playerTeamsReader(this.person.user.id) });
  protected readonly addresses = resource({
    // A resource stays idle while its params are undefined, so the loader does not run before
    // there is a record.
    params: () => loaded(this.record),
    loader: async ({ params }) => {
      // Fetched once and shared by the addresses, instead of once for each of them.
      const countries = await firstValueFrom(this.apiCountriesService.getCountries());
      // The addresses resolve in parallel and keep their order, which the numbered headings rely
      // on. One rejected lookup rejects the whole list. A record without addresses gives an empty
      // list and therefore no card.
      return Promise.all((params.userAddress ?? []).map((address) => this.addressRows(address, countries)));
    },
  });

  /**
   * The birthdate is cut to its first ten characters, the calendar day, before it is parsed. With
   * the time and zone left in, midnight UTC would show as the day before for a viewer west of
   * Greenwich. A missing birthdate or gender passes through as it is, without being formatted or
   * translated, and the card drops its row.
   */
  protected identityRows(user: UserRecord): InfoRow[] {
    return [
      [this.label('global.common.username'), user.username],
      [
        this.label('global.common.name_and_surname'),
        fullNameOf({ firstName: user.firstName, lastName: user.lastName }),
      ],
      [
        this.label('global.common.birthdate'),
        user.birthdate && this.globalVars.getMoment()(user.birthdate.slice(0, 10)).format('L'),
      ],
      [this.label('global.common.gender'), user.gender && this.translate.instant(genders[user.gender])],
      [this.label('global.common.identification_document'), identityDocuments(user).at(0)?.identificationDocument],
    ];
  }

  /**
   * Contact data lies in two places: the phones in the first userClub entry, the email in whatever
   * emailOf finds on the record.
   */
  protected contactRows(user: UserRecord): InfoRow[] {
    const club = user.userClub?.at(0);
    const phone = this.label('global.common.phone');
    const second: InfoRow[] = phoneOf(club?.phone2) ? [[phone, club?.phone2, 'contact']] : [];
    return [
      [phone, phoneOf(club?.phone1), 'contact'],
      ...second,
      [this.label('global.common.email'), emailOf(user), 'contact'],
    ];
  }

  /**
   * Without a club entry all the values are undefined, so the card falls back to its text for no
   * data.
   */
  protected clubRows(user: UserRecord): InfoRow[] {
    const club = user.userClub?.at(0);
    return [
      [this.label('global.common.school'), club?.school],
      [this.label('global.common.grade'), club?.course],
      [this.label('global.common.class'), club?.grade],
      [this.label('global.common.member_number'), club?.memberNumber],
      [this.label('module.user.medical_observations'), club?.medicalObservations],
      [this.label('global.common.other_observations'), club?.otherObservations],
    ];
  }

  /**
   * The template calls this for one team at a time, again whenever the view is checked, so it must
   * stay cheap and free of side effects. An empty position is not translated and its row drops
   * out.
   */
  protected teamRows(item: PlayerTeamItem): InfoRow[] {
    const { playerOne, userDataSeason } = item.userAsPlayer;
    // Merged so that the examination fields can be looked up by name in either record. A key
    // present in playerOne wins over the same key of the season data, even if its value is
    // undefined. Spreading an undefined record adds nothing.
    const examination = { ...userDataSeason, ...playerOne } as unknown as Record<string, string | undefined>;
    return [
      [this.label('global.common.season'), item.seasonTitle],
      [this.label('global.inscription.sports_name'), playerOne?.sportsName],
      [this.label('global.common.dorsal'), playerOne?.number],
      [this.label('global.common.position'), item.position && this.translate.instant(item.position)],
      [this.label('global.common.height'), this.measure(userDataSeason?.height, 'cm')],
      [
        this.label('global.common.weight'),
        this.measure(userDataSeason?.weight && kilogramsOf(userDataSeason.weight), 'kg'),
      ],
      [this.label('global.inscription.seasons_in_club'), playerOne?.numberSeasons],
      [this.label('global.common.shirt_size'), userDataSeason?.equipment?.sizeShirt],
      [this.label('global.common.trouser_size'), userDataSeason?.equipment?.sizeTrouser],
      [this.label('module.user.medical_examination'), examination['medicalExaminationFit']],
      [this.label('module.user.examination_date'), examination['medicalExaminationDate']],
      [this.label('module.user.doctor_number'), examination['medicalExaminationNumberCollegiate']],
    ];
  }

  /**
   * Zero counts as not measured: 0 or undefined gives null and the row disappears, although the
   * card itself would show a numeric 0.
   */
  private measure(value: number | undefined, unit: 'cm' | 'kg'): string | null {
    return value ? measureText(value, unit, this.decimalMark) : null;
  }

  /**
   * Translates at the moment of the call. Rows built from the template follow a change of language
   * at the next check of the view, but address rows keep the language in which they were loaded.
   */
  private label(key: string): string {
    return `${this.translate.instant(key)}:`;
  }

  /**
   * Turns the ids of one address into names, from the country inwards, since the lists of regions
   * and towns are requested by the ids above them.
   */
  private async addressRows(
    { address, countryId, regionId, townId }: UserAddress,
    countries: Place[],
  ): Promise<InfoRow[]> {
    // A missing id skips the request and leaves an empty list. An address with a country but no
    // region asks for the regions only, and ends up with at most its street and country.
    const regions = countryId ? await firstValueFrom(this.apiCountriesService.getRegions(countryId)) : [];
    const towns =
      countryId && regionId ? await firstValueFrom(this.apiCountriesService.getTowns(countryId, regionId)) : [];
    // Ids are compared strictly, so the text '5' does not match the number 5. An id that is not in
    // the list gives undefined, which hides that row.
    const nameIn = (places: Place[], placeId: Id) => places.find(({ id }) => id === placeId)?.name;
    return [
      [this.label('global.common.street'), address],
      [this.label('global.common.city'), nameIn(towns, townId)],
      [this.label('global.common.region'), nameIn(regions, regionId)],
      [this.label('global.common.country'), nameIn(countries, countryId)],
    ];
  }
}
