/*
 * Finds out what an inbox entry is about, such as a game, a team or a publication, and returns the
 * values for its texts, an icon and sometimes a link. The table `kinds` maps the entry's two type
 * codes to a lookup, and `getNotificationInfo` runs it and settles the icon and the fallbacks. The
 * private methods below it are the lookups and the helpers they share. A failed lookup yields an
 * entry with fewer values instead of an error, so one bad entry doesn't stop a whole page.
 */
import { inject, Injectable } from '@angular/core';
import type { Provider } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { ApiAttendanceService } from '@communications/api-attendance.service';
import { ApiGameService } from '@communications/api-game.service';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiMessagesService } from '@communications/api-messages.service';
import { ApiPublicationImagesService } from '@communications/api-publication-images.service';
import { ApiPublicationsService } from '@communications/api-publications.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import { ApiUsersService } from '@communications/api-users.service';
import { provideOptionalLookups } from '@communications/rest';
import { playedOn } from '@core/days/dates';
import { fullNameOf } from '@core/people';
import type { Id, InAppNotificationRecord, PublicationRecord } from '@core/records';
import { AuthService } from '@core/services/auth.service';
import { dateAndTime, DateService } from '@core/services/date.service';
import { ImagesService } from '@core/services/images.service';
import { TeamService } from '@core/services/team.service';
import { GlobalVars } from '@globals/globals.variable';
import { dataOf } from '../sent/sent-row';

type Entry = InAppNotificationRecord['notification'];
type Values = Record<string, string | number | null | undefined>;

/** What fills an entry's title and description, its icon, and the link of the kinds that have their own. */
export interface NotificationInfo {
  /**
   * The names must match the placeholders in the catalogue texts. `messageDescription` is also
   * read by `inboxItem`, for the row's name and to tell whether the message is long.
   */
  parameters: Values;
  icon: string;
  isSVG: boolean;
  url?: string;
}

/**
 * A kind describes how to look up one sort of entry. With `isSVG` the icon depends on the type
 * codes alone, and `icon` is not asked.
 */
interface Kind {
  /** The icon is the platform's drawing for this kind. */
  isSVG?: boolean;
  /** The picture shown if the lookup brings none. */
  icon?: () => string;
  /**
   * A function, so the address is built anew for each entry, with the username and language of
   * that moment.
   */
  url?: () => string;
  /**
   * May answer at once or with a promise. `picture` is taken out of the values and becomes the
   * icon, so no text can use it.
   */
  lookUp: (entry: Entry) => Promise<Values & { picture?: string }> | Values;
  /** The values shown if the lookup fails. */
  fallback?: Values;
}

/** An entry may refer to something that its reader can no longer see, and that must not close the inbox. */
export const provideNotificationKinds = (): Provider[] => [
  NotificationKinds,
  provideOptionalLookups(
    ApiAttendanceService,
    ApiGameService,
    ApiInscriptionsService,
    ApiMessagesService,
    ApiPublicationsService,
    ApiTeamsService,
    ApiUsersService,
  ),
];

/** Looks up what each kind of notification or task refers to. */
@Injectable()
export class NotificationKinds {
  private readonly apiAttendance = inject(ApiAttendanceService);
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiMessagesService = inject(ApiMessagesService);
  private readonly apiPublicationImagesService = inject(ApiPublicationImagesService);
  private readonly apiPublicationsService = inject(ApiPublicationsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly apiUsersService = inject(ApiUsersService);
  private readonly authService = inject(AuthService);
  private readonly dateService = inject(DateService);
  private readonly imagesService = inject(ImagesService);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly globalVars = inject(GlobalVars);

  /**
   * Initialisers run from top to bottom, and `kinds` copies this field and the next three. They
   * have to stay above it, or it would copy undefined.
   */
  private readonly seoImage = () => this.imagesService.seoImage();
  private readonly ownCalendar = () =>
    this.globalVars.setLanguageInUrl(`/user/${encodeURIComponent(this.authService.getUsername())}/settings/calendar`);
  private readonly game: Kind = {
    isSVG: true,
    // The date that came with the entry takes precedence over the game's current one.
    lookUp: ({ taskResource, parameters }) => this.gameOf(taskResource, parameters.date),
  };
  private readonly callUp: Kind = { isSVG: true, lookUp: (entry) => this.callUpOf(entry) };

  /**
   * The keys join `notificationType` and `schemaType` with a dot. A new kind also needs titles and
   * descriptions in the catalogue under the same two codes.
   */
  private readonly kinds: Partial<Record<string, Kind>> = {
    'NTF.PUB': {
      icon: this.seoImage,
      fallback: { publicationTitle: 'REMOVED PUBLICATION' },
      lookUp: async ({ taskResource }) => {
        // The resource holds the language before the id: "2_315" asks for publication 315 in
        // language 2.
        const [languageId, id] = taskResource.split('_');
        return this.cardOf(
          await firstValueFrom(this.apiPublicationsService.getSinglePublication(id, false, 'null', languageId)),
        );
      },
    },
    'NTF.PTM': {
      icon: this.seoImage,
      // Here the whole resource is the publication's id, without a language in front.
      lookUp: async ({ taskResource }) =>
        this.cardOf(await firstValueFrom(this.apiPublicationsService.getSinglePublication(taskResource))),
    },
    'NTF.MSG': {
      // This lookup returns no `picture`, so the club's logo is what a message shows.
      icon: () => this.imagesService.getClubLogoThumbnailUrl(),
      lookUp: async ({ taskResource }) => {
        const [sent] = await firstValueFrom(this.apiMessagesService.getNotificationSend(taskResource));
        const { subject, message } = dataOf(sent);
        return { messageTitle: subject, messageDescription: message };
      },
    },
    'NTF.FTRN': { isSVG: true, url: this.ownCalendar, lookUp: (entry) => this.attendanceOf(entry) },
    'NTF.CTRN': {
      isSVG: true,
      url: this.ownCalendar,
      lookUp: async ({ taskResource, parameters }) => ({
        date: this.day(parameters.eventDate),
        teamName: await this.teamName(taskResource),
      }),
    },
    'NTF.NXGM': this.game,
    'NTF.NGM': this.game,
    'NTF.EGM': this.game,
    'NTF.EDGM': this.game,
    'NTF.SUM': this.callUp,
    'NTF.CSUM': this.callUp,
    'NTF.ACH': {
      // Needs no request, as the resource is itself part of the translation key. The kind has
      // neither a picture nor an icon, so the icon ends up empty.
      lookUp: ({ taskResource }) => ({ achievementDescription: this.text(`global.achievements.${taskResource}`) }),
    },
    'TSK.TRN': {
      isSVG: true,
      lookUp: ({ parameters, date }) => ({ teamName: parameters.teamName, date: this.day(date) }),
    },
    'TSK.SUM': { isSVG: true, lookUp: ({ parameters }) => this.gameOf(parameters.gameId!) },
    'TSK.AGM': { isSVG: true, lookUp: ({ taskResource }) => this.gameOf(taskResource) },
    'TSK.RTUT': { isSVG: true, lookUp: ({ taskResource }) => this.tutorRequestOf(taskResource) },
    'TSK.RPLA': {
      isSVG: true,
      lookUp: async ({ taskResource }) => {
        const { requester, data } = await this.requestOf(taskResource);
        // A request may come without a team. The empty name then leaves a gap in the text.
        return { playerName: requester, teamName: data.teamId ? await this.teamName(data.teamId) : '' };
      },
    },
    'TSK.REG': {
      isSVG: true,
      lookUp: async ({ taskResource }) => {
        const { inscriptions } = await firstValueFrom(
          this.apiInscriptionsService.getInscriptionRequestByIdNew(taskResource),
        );
        return { inscriptionTitle: inscriptions[0].title };
      },
    },
  };

  /** Returns null for a kind that has no texts. A failed lookup leaves the parameters empty. */
  async getNotificationInfo(entry: Entry): Promise<NotificationInfo | null> {
    const kind = this.kinds[`${entry.notificationType}.${entry.schemaType}`];
    // `inboxItem` then falls back on a general title and leaves the description empty.
    if (!kind) return null;
    // The async wrapper turns an error thrown by a lookup without a promise into a rejection, so
    // the `catch` below covers both sorts.
    const lookUp = async () => kind.lookUp(entry);
    // Without a fallback the values are empty, and `inboxItem` then shows no description rather
    // than a sentence full of gaps.
    const { picture, ...parameters } = await lookUp().catch((): Values => kind.fallback ?? {});
    const { isSVG = false } = kind;
    const icon = isSVG
      ? this.imagesService.getNotificationIcon(entry.notificationType, entry.schemaType)
      : kind.icon?.();
    // A picture from the lookup wins over the kind's icon. An undefined `url` lets `inboxItem` use
    // the link of the entry itself.
    return { parameters, icon: String(picture ?? icon ?? ''), isSVG, url: kind.url?.() };
  }

  private cardOf({ card }: PublicationRecord) {
    // A publication without images gives an undefined picture, and the kind's own icon takes its
    // place.
    const image = card.images?.[0];
    return {
      publicationTitle: card.title,
      picture: image && this.apiPublicationImagesService.getUrlImageThumbnail(image),
    };
  }

  private async gameOf(id: Id, date?: string): Promise<Values> {
    const game = await firstValueFrom(this.apiGameService.getGameObservable(id));
    // `isTimed` decides whether the time is written after the day or the day stands alone.
    const { start, isTimed } = playedOn(date ?? game.date);
    return {
      localTeam: this.teamService.getTeamGameName(game.localTeam, true),
      visitorTeam: this.teamService.getTeamGameName(game.visitorTeam, true),
      localTeamResult: game.localScore,
      visitorTeamResult: game.visitorScore,
      date: this.dateService.getLocalDate(start, 'string', isTimed ? dateAndTime : 'L'),
    };
  }

  private async attendanceOf({ parameters: { trainingId, teamId, eventDate } }: Entry): Promise<Values> {
    const sheet = await this.apiAttendance.getActualAttendance(trainingId!, teamId!);
    const own = this.ownEntry(sheet?.attendance ?? []);
    // There are three outcomes: present, absent, and no entry for the reader at all, which gets
    // the neutral word for attendance below.
    const state = own?.attendance ? 'attendance' : 'no_attendance';
    return {
      faultType: this.text(own ? `global.in_app_notification.${state}` : 'global.common.attendance'),
      date: this.day(eventDate),
      teamName: await this.teamName(teamId!),
    };
  }

  private async callUpOf({ parameters: { gameId, teamId } }: Entry): Promise<Values> {
    const callUp = await this.apiAttendance.getSummoning(gameId!, teamId!);
    // Without a call-up there are no values, and so no description.
    if (!callUp) return {};
    const own = this.ownEntry(callUp.summoned);
    // When the reader isn't among those called up the value stays undefined and leaves a gap,
    // while the date is still shown.
    return {
      summonType: own && this.text(`global.in_app_notification.${own.summon ? 'summoned' : 'no_summoned'}`),
      date: this.dateService.getLocalDate(callUp.date, 'string', 'L'),
    };
  }

  private async tutorRequestOf(id: Id): Promise<Values> {
    const { requester, data } = await this.requestOf(id);
    // A request that carries a first name describes the supervised person itself. Otherwise the
    // first of its user ids is looked up, and the first record of the answer is taken.
    const [supervised] = data.firstName
      ? [data]
      : await firstValueFrom(this.apiUsersService.getUserById(data.userId![0]));
    return { tutorName: requester, supervisedName: fullNameOf(supervised) };
  }

  private async requestOf(id: Id) {
    const { userFirstName, userLastName, userSecondSurname, data } = await firstValueFrom(
      this.apiInscriptionsService.getRequest(id),
    );
    // The request names its sender in fields with a `user` prefix, which are renamed to fit
    // `fullNameOf`.
    return {
      requester: fullNameOf({ firstName: userFirstName, lastName: userLastName, secondSurname: userSecondSurname }),
      data,
    };
  }

  private async teamName(id: Id): Promise<string | undefined> {
    return this.teamService.getTeamGameName((await this.apiTeamsService.getTeam(id)).team, true);
  }

  /** A parent is sent the entries of the children, which tell nothing about the parent. */
  private ownEntry<T extends { userId: Id }>(entries: readonly T[]): T | undefined {
    // Without a signed-in user the id is undefined, so no entry matches and callers treat the
    // reader as not listed.
    return entries.find(({ userId }) => userId === this.authService.getMe()?.id);
  }

  private day(date: string | undefined): string {
    // A missing date becomes an empty text, which leaves a gap where the day would stand.
    return date ? this.dateService.getLocalDate(date, 'string', 'L') : '';
  }

  private text(key: string): string {
    return String(this.translate.instant(key));
  }
}
