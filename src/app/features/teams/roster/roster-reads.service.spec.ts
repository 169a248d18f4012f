/*
 * Runs a real navigation through the guards to show that the member reads start while the team's
 * record is still pending, and that their result belongs to that one navigation.
 */
import { provideHttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject } from 'rxjs';
import { ApiTeamsService } from '@communications/api-teams.service';
import { RouteParamsGuard } from '@layout/guards/route-params.guard';
import { SequentialGuard } from '@layout/guards/sequential.guard';
import { RosterReads } from './roster-reads.service';

it('reads the players beside the record of their team, for the page that this navigation opens', async () => {
  // Emits nothing until told to, which holds the navigation open while the early reads are
  // checked.
  const team = new Subject<object>();
  const getMembers = vi.fn(async (role: string) => [{ id: role }]);
  const roster = { path: 'roster', children: [] };
  const data = { guards: [RouteParamsGuard, RosterReads] };
  TestBed.configureTestingModule({
    providers: [
      provideHttpClient(),
      provideTranslateService(),
      provideRouter([{ path: 'team/:teamId', canActivate: [SequentialGuard], data, children: [roster] }, roster]),
      { provide: ApiTeamsService, useValue: { getMembers, getTeam: () => team } },
    ],
  });
  const [router, reads] = [TestBed.inject(Router), TestBed.inject(RosterReads)];
  const opened = router.navigateByUrl('/team/5/roster');
  await vi.waitFor(() =>
    expect(getMembers.mock.calls).toEqual([
      ['players', '5'],
      ['coaches', '5'],
    ]),
  );
  // A Subject does not replay, so a record sent before the guard subscribes would be lost and the
  // navigation would never finish.
  await vi.waitFor(() => expect(team.observed).toBe(true));
  team.next({ team: { id: '5' } });
  await opened;
  expect(await reads.begun('player', '5')).toEqual([[{ id: 'players' }], []]);
  expect(reads.begun('player', '6')).toBeUndefined();
  // This route has no guards, so nothing new is read. The stored reads remain, but their
  // navigation no longer matches, and begun() withholds them.
  await router.navigateByUrl('/roster');
  expect(reads.begun('player', '5')).toBeUndefined();
});
