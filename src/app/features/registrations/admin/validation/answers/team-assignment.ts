import { computed, effect, inject, resource, signal, untracked } from '@angular/core';
import type { ResourceRef } from '@angular/core';
import type { Id } from '@core/records';
import { AppService } from '@core/services/app.service';
import type {} from '../../../sign-up-events';
import { FormLists } from '../../../form/form-lists.service';
import type { SignUpForm } from '../../../form/sign-up-form';

/**
 * Answers the team dialog while `form` returns its form: offers the positions of the chosen team's sport, and hands over
 * the sports data. Events that come before the form is built are answered once it is. Returns the positions' load.
 */
export function serveTeamDialog(form: () => SignUpForm | undefined): ResourceRef<unknown> {
  const appService = inject(AppService);
  const lists = inject(FormLists);
  const sportIds = signal<Id[] | undefined>(undefined);
  const isAsked = signal(false);
  /** The position that was chosen for another team's sport. It returns with that sport. */
  let dropped: unknown = null;
  const built = computed(form);
  const positions = resource({
    params: () => built() && sportIds(),
    loader: ({ params }) => lists.generatePositions(params),
  });

  appService.subscribe('teamChanged', (sections) => sportIds.set(sections.map(({ sportId }) => sportId)));
  appService.subscribe('getPlayerData', () => isAsked.set(true));

  effect(() => {
    if (built()?.sections.length === 0) appService.broadcast('dontShowInscription', {});
  });
  effect(() => {
    const current = built();
    if (!current) return;
    const position = current.group.controls['position'];
    const list = positions.hasValue() ? positions.value() : undefined;
    const isLoading = positions.isLoading();
    const isDue = isAsked() && !isLoading;
    untracked(() => {
      if (list) lists.teamPositions.set(list);
      if (list && position) {
        const wanted: unknown = position.value ?? dropped;
        const isOffered = list.some(({ id }) => id === wanted);
        position.setValue(isOffered ? wanted : null);
        dropped = isOffered ? null : wanted;
      }
      if (isLoading) position?.disable();
      else position?.enable();
      if (!isDue) return;
      isAsked.set(false);
      appService.broadcast('receivedPlayerData', current.answers().playerForm);
    });
  });
  return positions;
}
