import { Component, computed, effect, inject, input, output, resource } from '@angular/core';
import { ApiInscriptionsService } from '@communications/api-inscriptions.service';
import { ApiTeamsService } from '@communications/api-teams.service';
import type { Id } from '@core/records';
import { ClubEditService } from '@features/club/shared/club-edit.service';
import { AlertsComponent } from '@shared/feedback/alerts/alerts.component';
import { LoadStateComponent } from '@shared/feedback/load-state.component';
import { submission } from '@shared/forms/submission';
import type { TableConfigPrototype } from '@shared/zaldek-table/table-settings';
import { ZaldekTableComponent } from '@shared/zaldek-table/zaldek-table.component';
import { PlayerCheckCellComponent } from './player-check-cell.component';
import { linkableRow, PlayerChoice } from './player-linking';
import type { LinkablePlayerRow, PlayerLinking } from './player-linking';

const added = 'El jugador ha sido añadido al equipo con éxito.';
const refused =
  'Se ha producido un error al añadir el jugador al equipo. Comprueba que no pertenezca ya al equipo seleccionado.';

/** Accepts a request for the player role: links the applicant to a player of the team, or adds them as a new one. */
@Component({
  selector: 'app-team-players-vinculation',
  imports: [AlertsComponent, LoadStateComponent, ZaldekTableComponent],
  providers: [PlayerChoice],
  template: `
    @if (roster.hasValue()) {
      <app-alerts type="warning">
        Listado de jugadores del {{ roster.value().teamName }}. Si ya existe puedes vincular las cuentas para evitar
        tener usuarios duplicados en tu base de datos. Si todavía no has dado de alta al jugador crea uno nuevo.
      </app-alerts>
      <app-zaldek-table [settings]="settings" [source]="roster.value().rows" />
    } @else {
      <app-load-state [of]="roster" size="small" />
    }
  `,
})
export class TeamPlayersVinculationComponent implements PlayerLinking {
  private readonly apiInscriptionsService = inject(ApiInscriptionsService);
  private readonly apiTeamsService = inject(ApiTeamsService);
  private readonly clubEditService = inject(ClubEditService, { optional: true });
  private readonly choice = inject(PlayerChoice);

  readonly teamId = input.required<Id>();
  readonly requestId = input.required<Id>();
  /** The player whom the request proposes to link. */
  readonly linkId = input<Id>();
  readonly accepted = output();

  protected readonly settings: TableConfigPrototype<LinkablePlayerRow> = {
    title: 'players',
    noDataMessage: 'no_result_found',
    paginator: { size: 20, paginatorType: 'vertical', verticalButton: true },
    buttonsDesktop: [{ type: 'filter' }],
    columns: {
      firstName: { title: 'name', type: 'text', role: 'name', sort: true, filter: true },
      lastName: { title: 'surnames', type: 'text', role: 'name', sort: true, filter: true },
      birthdate: {
        title: 'birthdate',
        type: 'date',
        dateFormat: 'L',
        sort: true,
        filter: true,
        filterType: { type: 'date' },
      },
      actions: { type: 'custom', class: 'column-button', renderComponent: PlayerCheckCellComponent },
    },
  };
  protected readonly roster = resource({
    params: () => this.teamId(),
    loader: async ({ params: teamId }) => {
      const [{ team }, players] = await Promise.all([
        this.apiTeamsService.getTeam(teamId),
        this.apiTeamsService.getMembers('players', teamId),
      ]);
      return { teamName: team.editableName, rows: players.map(linkableRow) };
    },
  });

  readonly sending = submission();
  readonly isReady = computed(() => !this.roster.isLoading());
  readonly verb = computed(() =>
    this.choice.playerLinked() ? 'module.teams.link_player' : 'module.teams.create_player',
  );

  constructor() {
    effect(() => {
      this.teamId();
      this.choice.reset(this.linkId());
      this.sending.error.set('');
    });
  }

  async onSubmit(): Promise<void> {
    const linkId = this.choice.playerLinked();
    const decision = { accepted: true as const, team: this.teamId(), ...(linkId && { linkId }) };
    const send = () => this.apiInscriptionsService.verifyRolRequest(this.requestId(), decision);
    if (!(await this.sending.run(send, refused))) return;
    this.clubEditService?.broadcast('submit', { error: false, message: added });
    this.accepted.emit();
    this.clubEditService?.broadcast('refresh', '');
  }
}
