import { computed, inject, resource } from '@angular/core';
import type { Signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { ApiTeamsService } from '@communications/api-teams.service';
import { loaded } from '@core/loaded';
import { fullNameOf } from '@core/people';
import type { Id, TeamMemberRecord } from '@core/records';
import { noTeam } from '../no-team';

/** Returns the name of the player who wears a number. Two may share one, but often that is a slip. */
export function wearerOf(number: unknown, players: readonly TeamMemberRecord[] = []): string {
  const wearer = players.find(({ playerOne }) => number !== null && playerOne?.number === number);
  return wearer ? fullNameOf(wearer) : '';
}

/** Does the same for a number that is being typed for a team, whose players are loaded once both are known. */
export function typedWearer(number: FormControl<number | null>, teamId: () => Id | undefined): Signal<string> {
  const apiTeamsService = inject(ApiTeamsService);
  const typed = toSignal(number.valueChanges, { initialValue: number.value });
  const players = resource({
    params: () => (typed() === null || teamId() === noTeam ? undefined : teamId() || undefined),
    loader: ({ params }) => apiTeamsService.getMembers('players', params),
  });
  return computed(() => wearerOf(typed(), loaded(players)));
}
