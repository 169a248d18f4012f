/*
 * Loads a team's entry in the club into a form, and on submit sends the texts first and the image
 * after them. The component works on its own copy of the team, a signal that changes only through
 * hold(), which also writes to the shared slot. Loading passes through unlessDeleted(), and
 * submitting runs confirmSeason() if the season differs, then save(), then finish(). The image is
 * no form control but a signal of its own that is joined to the form's values.
 */
import { booleanAttribute, Component, computed, inject, Injector, input, output, signal } from '@angular/core';
import { rxResource } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, forkJoin, of } from 'rxjs';
import { ApiGameService } from '@communications/api-game.service';
import { ApiSeasonsService } from '@communications/api-seasons.service';
import { ApiSectionsService } from '@communications/api-sections.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Html, Id, TeamListEntry } from '@core/records';
import { StillEditing } from '@core/requests/api-error';
import { AuthService } from '@core/services/auth.service';
import { ClubsService } from '@core/services/clubs.service';
import { TeamService } from '@core/services/team.service';
import type { HeldTeam } from '@core/services/team.service';
import { injectSlot } from '@layout/table-tabs/record-tab';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { showSuccess } from '@shared/feedback/attempt';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { requiredText } from '@shared/forms/controls';
import { FormActionsComponent } from '@shared/forms/form-actions.component';
import { FormFields } from '@shared/forms/form-fields';
import { goOn } from '@shared/forms/go-on';
import { withSignals } from '@shared/forms/record-editor';
import { recordForm } from '@shared/forms/record-form';
import { SelectFieldComponent } from '@shared/forms/select-field.component';
import { labelled } from '@shared/text/label.pipe';
import { contentOf, TeamEditImageComponent } from './team-edit-image.component';
import type { TeamImage } from './team-edit-image.component';

/** What the form reports when it has saved inside a dialog. Only a super administrator's has the last two names. */
export interface EditedTeam {
  id: Id;
  name: string;
  description: Html;
  visibility: boolean;
  isOwner: boolean;
  febName?: string | null;
  editableName?: string;
}

const saveErrors = {
  415: 'module.teams.image_not_supported',
  default: 'module.club_settings.general_save_error',
};

/**
 * The section and the visibility belong to the team's entry in the club, the other values to the
 * team itself. save() separates them again.
 */
interface TeamValues {
  seasonId: Id;
  sectionId: Id | null;
  name: string;
  febName: string | null;
  description: Html;
  visibility: boolean;
  image: TeamImage;
}

/**
 * A team without an image gives null, which save() also reads as the user's wish to have none.
 */
const imageOf = ({ imageId }: Pick<HeldTeam, 'imageId'>): TeamImage => (imageId ? { id: imageId } : null);

/** A team may be shown in several clubs, and its section and visibility in this one may stand beside it alone. */
const valuesOf = ({ team, ...entry }: TeamListEntry): TeamValues => ({
  seasonId: team.seasonId ?? team.season?.id,
  sectionId: entry.sectionId ?? team.sectionId ?? null,
  name: team.editableName ?? '',
  febName: team.febName ?? null,
  description: team.description ?? '',
  visibility: entry.visibility ?? team.visibility,
  image: imageOf(team),
});

/** Edits the held team's names, season, section, description, visibility and image. */
@Component({
  selector: 'app-team-edit-form-basics',
  imports: [
    FormActionsComponent,
    FormFields,
    LoadStateComponent,
    MatCheckbox,
    SelectFieldComponent,
    TeamEditImageComponent,
  ],
  templateUrl: './team-edit-form-basics.component.html',
  styles: `
    form {
      max-width: var(--form-width);
    }

    h3,
    app-team-edit-image {
      margin-bottom: var(--space-3);
    }
  `,
})
export class TeamEditFormBasicsComponent {
  private readonly apiGameService = inject(ApiGameService);
  private readonly apiSeasonsService = inject(ApiSeasonsService);
  private readonly apiSectionsService = inject(ApiSectionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly authService = inject(AuthService);
  private readonly clubsService = inject(ClubsService);
  private readonly injector = inject(Injector);
  private readonly teamService = inject(TeamService);
  private readonly translate = inject(TranslateService);
  private readonly slot = injectSlot();

  /** The form is inside a dialog, so it reports its result and does not leave the page. */
  readonly modal = input(false, { transform: booleanAttribute });
  readonly edited = output<EditedTeam>();

  /**
   * The team must be held before the form is created. This copy stays with the form even if the
   * slot is later given to another team.
   */
  protected readonly team = signal(this.teamService.getData()!);
  protected readonly isSuperAdmin = this.authService.isSuperAdmin();
  /**
   * Both lists must arrive before the form has its choices. An administrator's sections are
   * requested, while others get those of the club data already held, or an empty list without club
   * data.
   */
  protected readonly choices = rxResource({
    stream: () =>
      forkJoin({
        seasons: this.apiSeasonsService.getSeasons(),
        sections: this.authService.isAdministrator()
          ? this.apiSectionsService.getAllSections()
          : of(this.clubsService.getClubData()?.section ?? []),
      }),
  });
  /** A club with one section has no such field, unless the team is still without it. */
  protected readonly hasSectionField = computed(() => {
    // Until the choices are there the list is empty and the field is hidden. With the single
    // section 7, a team of section 7 has no field, but a team without a section has one.
    const sections = this.choices.hasValue() ? this.choices.value().sections : [];
    return sections.length > 1 || (sections.length === 1 && sections[0].id !== this.team().sectionId);
  });

  protected readonly form = inject(NonNullableFormBuilder).group({
    seasonId: ['', Validators.required],
    // The template makes it required, because a club with one section has no such field.
    sectionId: [null as Id | null],
    name: requiredText(),
    febName: [null as string | null],
    description: [''],
    visibility: [false],
  });
  protected readonly image = signal<TeamImage>(null);
  protected readonly storedImage = computed(() => imageOf(this.team()));
  /**
   * Each load also refreshes the held team, because unlessDeleted() stores the response before
   * valuesOf() turns it into form values.
   */
  protected readonly entry = recordForm('team', {
    load: async () => this.unlessDeleted(await this.apiTeamsService.getTeam(this.team().id)),
    form: withSignals(this.form, { image: this.image }),
    values: valuesOf,
    labels: { image: 'module.teams.edit_team_image' },
  });

  /** The platform keeps a team that its club has deleted, and would still take changes of it. */
  private unlessDeleted(entry: TeamListEntry): TeamListEntry | undefined {
    // A team that was held as owned but comes back without an owner counts as deleted. The check
    // precedes hold(), so the held copy keeps its owner. A team that was never owned passes.
    if (this.team().owner && !entry.owner) return undefined;
    const { sectionId, visibility } = valuesOf(entry);
    // The entry's own section and visibility replace the team's: with section 7 in the entry and 3
    // in the team, 7 is held.
    this.hold({ ...entry.team, sectionId, visibility, owner: entry.owner });
    return entry;
  }

  protected onSubmit(): Promise<void> {
    return this.entry.submit(
      async (values, present) => {
        // The confirmation comes before the first request that changes something. Without a
        // present record there is no season to compare, and the values are saved directly.
        if (present && values.seasonId !== valuesOf(present).seasonId) await this.confirmSeason(values);
        await this.save(values);
      },
      () => this.finish(),
      saveErrors,
    );
  }

  /** The season is a field like the others, but all that the team has changes season with it. */
  private async confirmSeason({ name, seasonId }: TeamValues): Promise<void> {
    const { id } = this.team();
    // The three requests run side by side. If one fails, the whole submit fails before anything is
    // saved, so the user never confirms with incomplete counts.
    const [players, coaches, games] = await Promise.all([
      this.apiTeamsService.getMembers('players', id),
      this.apiTeamsService.getMembers('coaches', id),
      firstValueFrom(this.apiGameService.getGames(null, id)),
    ]);
    // The property names also complete the text keys, so `players` is labelled by
    // `global.common.players`. With 12 players, 2 coaches and 30 games the warning has three
    // parts, parted by dots.
    const counts = { players, coaches, games: games.games ?? [] };
    const language = this.translate.getCurrentLang();
    const warning = Object.entries(counts)
      .map(([kind, { length }]) => labelled(this.translate.instant(`global.common.${kind}`), String(length), language))
      .join(' · ');
    const typeData = this.choices.value()?.seasons.find((season) => season.id === seasonId)?.title;
    // The dialog names the new season by its title, since the form knows only its id.
    const agrees = await openConfirmDialog(this.injector, { type: 'change-team-season', name, typeData, warning });
    if (!agrees) throw new StillEditing();
  }

  /**
   * What remains in `teamClub` is the section and the visibility, which are sent beside the team
   * and not within it. A new field in TeamValues would end up there too unless it is taken out
   * here.
   */
  private async save({ name, febName, description, seasonId, image, ...teamClub }: TeamValues): Promise<void> {
    const clubId = this.clubsService.getClubId();
    const { id, imageId } = this.team();
    // A super administrator's name is sent as `editableName` together with `febName`, and for
    // others it goes out as plain `name`.
    const names = this.isSuperAdmin ? { editableName: name, febName: febName ?? undefined } : { name };
    await firstValueFrom(
      this.apiTeamsService.editTeam(clubId, { team: { ...names, description, seasonId }, teamClub }, id),
    );
    // The form yields only the season's id, but the held team also carries the season itself,
    // whose title other pages show. An unlisted id keeps the former season.
    const season = this.choices.value()?.seasons.find((listed) => listed.id === seasonId) ?? this.team().season;
    // The texts are held before the image is sent, so the team shows what was saved even if the
    // image request then fails.
    this.hold({ ...teamClub, editableName: name, febName, description, seasonId, season });
    // A file is uploaded, and null deletes the image that was stored before. An image with only an
    // id is unchanged and causes no request.
    if (image?.file) {
      const upload = await firstValueFrom(this.apiTeamsService.editTeamImage(clubId, contentOf(image.file), id));
      this.hold({ imageId: upload.id });
    } else if (!image && imageId) {
      await firstValueFrom(this.apiTeamsService.deleteTeamImage(clubId, imageId, id));
      this.hold({ imageId: null });
    }
  }

  /** The slot may hold another team by the time a response arrives. */
  private hold(changes: Partial<HeldTeam>): void {
    this.team.update((team) => ({ ...team, ...changes }));
    // The own copy is updated in either case, but the slot only while it still holds a team with
    // the same id.
    if (this.teamService.getData(this.slot())?.id === this.team().id)
      this.teamService.setData(this.team(), this.slot());
  }

  private async finish(): Promise<void> {
    const { id, editableName = '', febName, description = '', visibility, owner } = this.team();
    // In a dialog the result is taken from the held team, which save() has just brought up to
    // date, and the method ends without navigation or message.
    if (this.modal()) {
      const edited = { id, name: editableName, description, visibility, isOwner: !!owner };
      const names = this.isSuperAdmin && { febName, editableName };
      return this.edited.emit({ ...edited, ...names });
    }
    // The message waits until the navigation has ended.
    await goOn(this.injector, '../../../');
    showSuccess(this.injector, 'module.club_settings.general_save_success');
  }
}
