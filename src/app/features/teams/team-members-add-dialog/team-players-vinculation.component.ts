/*
 * Loads the players of a team, lets one of them be ticked, and accepts a role request with or
 * without a link to that player. The tick lives in `PlayerChoice`, and the verb, the access notice
 * and the decision that is sent are derived from it. Submitting first asks about a namesake if
 * nobody is ticked, then sends the answer, and reports success only when that went through. A
 * change of team reloads the list and clears the tick.
 */
import { Component, computed, effect, inject, Injector, input, output, resource, viewChild } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ApiTeamsService } from '@communications/api-teams.service';
import { fullNameOf } from '@core/people';
import type { NameParts } from '@core/people';
import type { Day, Id } from '@core/records';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { answerRoleRequests } from '@features/users/shared/answer-role-requests';
import { openConfirmDialog } from '@shared/dialogs/open-dialogs';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import { AccessNoticeComponent } from '@shared/people/access-notice.component';
import type { Access } from '@shared/people/access';
import { haveSameName } from '@shared/people/same-name';
import { whoIs } from '@shared/people/who';
import { dateColumn } from '@shared/zaldek-table/date-column';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { PlayerCheckCellComponent } from './player-check-cell.component';
import { linkableRow, PlayerChoice } from './player-linking';
import type { LinkablePlayerRow, PlayerLinking } from './player-linking';

const added = 'module.teams.player_added';
const refused = 'module.teams.player_not_added';

/** Accepts a request for the player role: links the applicant to a player of the team, or adds them as a new one. */
@Component({
  selector: 'app-team-players-vinculation',
  imports: [AccessNoticeComponent, AlertsComponent, LoadStateComponent, TranslatePipe, ZaldekTableComponent],
  providers: [PlayerChoice],
  template: `
    @if (roster.hasValue()) {
      <app-alerts type="warning">
        {{ 'module.teams.players_of_team' | translate: { teamName: roster.value().teamName } }}
      </app-alerts>
      <app-zaldek-table [settings]="settings" [source]="roster.value().rows" />
      @if (access(); as access) {
        <app-access-notice [access]="access" />
      }
    } @else {
      <app-load-state [of]="roster" size="small" />
    }
  `,
  styles: `
    /* The ticked player may be far down the list, and the notice must be seen before the button is pressed. */
    app-access-notice {
      position: sticky;
      z-index: 3;
      bottom: 0;
      display: block;
    }
  `,
})
export class TeamPlayersVinculationComponent implements PlayerLinking {
  private readonly apiTeamsService = inject(ApiTeamsService);
  /**
   * Optional, because the component also works where no club edit service is provided; the
   * broadcasts are then skipped.
   */
  private readonly clubEditService = inject(ClubEditService, { optional: true });
  /**
   * Provided by this component, so each instance has a tick of its own and none is carried over
   * from an earlier one.
   */
  private readonly choice = inject(PlayerChoice);
  private readonly injector = inject(Injector);
  private readonly translate = inject(TranslateService);

  readonly teamId = input.required<Id>();
  readonly requestId = input.required<Id>();
  /** The player whom the request proposes to link. They come first, but only the office may say that it is them. */
  readonly linkId = input<Id>();
  readonly applicant = input.required<NameParts & { applicantId?: Id; birthdate?: Day | null }>();
  readonly accepted = output();

  protected readonly settings: TableConfigPrototype<LinkablePlayerRow> = {
    title: 'players',
    noDataMessage: 'no_result_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [{ type: 'filter' }],
    columns: {
      firstName: { title: 'global.inscription.name', type: 'text', role: 'name', sort: true, filter: true },
      lastName: { title: 'surnames', type: 'text', role: 'name', sort: true, filter: true },
      birthdate: dateColumn('birthdate'),
      actions: { type: 'custom', class: 'column-button', renderComponent: PlayerCheckCellComponent },
    },
  };
  /**
   * Only `teamId` is a parameter here, so a new team reloads the list, while a change of `linkId`
   * alone neither reloads nor reorders it.
   */
  protected readonly roster = resource({
    params: () => this.teamId(),
    loader: async ({ params: teamId }) => {
      // Both requests run side by side, and if either fails the whole roster fails, so the
      // template shows the load state instead of half the data.
      const [{ team }, players] = await Promise.all([
        this.apiTeamsService.getTeam(teamId),
        this.apiTeamsService.getMembers('players', teamId),
      ]);
      // The number makes the sort simple: with the proposed player as `other` the result is 1 - 0
      // = 1, which moves them to the front. For two other players it is 0, and as the sort is
      // stable they keep the order of the response.
      const isProposed = ({ id }: LinkablePlayerRow) => Number(id === this.linkId());
      const rows = players.map(linkableRow).sort((one, other) => isProposed(other) - isProposed(one));
      return { teamName: team.editableName, rows };
    },
  });

  readonly sending = submission();
  readonly isReady = computed(() => !this.roster.isLoading());
  /**
   * Looks the tick up in the loaded rows, so it is undefined while nothing is ticked, while the
   * roster has no value, or if the id is not among the rows.
   */
  private readonly player = computed(() => {
    const id = this.choice.playerLinked();
    return id && this.roster.hasValue() ? this.roster.value().rows.find((row) => row.id === id) : undefined;
  });
  /**
   * Gives a translation key for a new player but a finished sentence for a link, because the name
   * has to be filled in here.
   */
  readonly verb = computed(() => {
    const player = this.player();
    if (!player) return 'module.teams.create_player';
    return this.translate.instant('module.teams.link_player_named', { name: fullNameOf(player) });
  });
  /** The applicant will sign in as the ticked player, so that must not be somebody else. */
  protected readonly access = computed((): Access | undefined => {
    // The applicant is the viewer and the ticked player is the person viewed. Without a tick the
    // result is undefined, and the template then draws no notice.
    const { applicantId: id, firstName, lastName, birthdate } = this.applicant();
    const person = this.player();
    return person && { as: 'account', viewer: { id, firstName, lastName, birthdate }, person };
  });

  /**
   * The notice exists only while a player is ticked, so `isDoubtful` falls back to false when
   * there is none.
   */
  private readonly notice = viewChild(AccessNoticeComponent);
  readonly isDoubtful = computed(() => !!this.notice()?.isDoubtful());

  constructor() {
    effect(() => {
      // Read only to make the effect depend on it. Without this line the tick and the error of one
      // team would stay when the input changes to another.
      this.teamId();
      this.choice.playerLinked.set(null);
      this.sending.error.set('');
    });
  }

  async onSubmit(): Promise<void> {
    const linkId = this.choice.playerLinked();
    // A ticked player needs no question. Without one, a declined confirmation ends here and
    // nothing is sent.
    if (!linkId && !(await this.confirmNewPlayer())) return;
    // With the tick '5' the decision carries `linkId: '5'`. Without a tick the spread adds
    // nothing, so the key is absent rather than null.
    const decision = { accepted: true as const, team: this.teamId(), ...(linkId && { linkId }) };
    const send = () => answerRoleRequests(this.injector, [this.requestId()], decision);
    // A falsy result stops here, so neither the success message nor `accepted` follows a failed
    // request.
    if (!(await this.sending.run(send, refused))) return;
    this.clubEditService?.broadcast('submit', { error: false, message: added });
    this.accepted.emit();
    // Comes after `accepted`, whose listeners run synchronously, so they have finished before the
    // refresh is announced.
    this.clubEditService?.broadcast('refresh', '');
  }

  /** A player would otherwise be in the team twice, or a stranger beside them who has taken their name. */
  private async confirmNewPlayer(): Promise<boolean> {
    const players = this.roster.hasValue() ? this.roster.value().rows : [];
    // The first player with the applicant's name is enough to ask, and that player is the subject
    // of the question. Without a namesake the answer is true at once and no dialog opens.
    const known = players.find((player) => haveSameName(player, this.applicant()));
    if (!known) return true;
    return openConfirmDialog(this.injector, { type: 'create-namesake', subject: whoIs(this.injector, known) });
  }
}
