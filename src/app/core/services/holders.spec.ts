/*
 * Tests how the services that hold the current records react to a change of club, to emptied
 * slots, to team names and to the date, and how the application's bus delivers events. The holders
 * are real instances that share one injector in each test, so setting the club on `ClubsService`
 * reaches the others without further calls.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import type { BannerRecord, SeasonRecord, TeamRecord } from '../records';
import { AppService } from './app.service';
import { BannersService } from './banners.service';
import { ClubsService } from './clubs.service';
import { RegistrationsRequestsService } from './registrations-requests.service';
import { SeasonsService } from './seasons.service';
import { TeamService } from './team.service';
import { UserService } from './user.service';

describe('the holders', () => {
  beforeEach(() => {
    // The browser's storage outlives the injector, so values kept by an earlier test would
    // otherwise leak into the next.
    localStorage.clear();
    TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  });

  it('forget what belongs to a club when another one becomes current', () => {
    const clubs = TestBed.inject(ClubsService);
    const [banners, seasons, team] = [BannersService, SeasonsService, TeamService].map((s) =>
      TestBed.inject<unknown>(s),
    );
    clubs.setClubId('1');
    (banners as BannersService).setBanners([{ id: '1', position: 'top' } as BannerRecord]);
    (seasons as SeasonsService).setSeasons([{ id: '1' } as SeasonRecord]);
    (team as TeamService).setData({ id: '11' } as TeamRecord);
    // Setting the same club again is no change: the team must survive it. Only the step from "1"
    // to "2" below empties the holders.
    clubs.setClubId('1');
    expect((team as TeamService).getTeamId()).toBe('11');
    clubs.setClubId('2');
    expect((banners as BannersService).getBanners()).toBeNull();
    expect((seasons as SeasonsService).getSeasons()).toEqual([]);
    expect((team as TeamService).getTeamId()).toBe('-1');
  });

  it('empty a slot each in its own way', () => {
    const users = TestBed.inject(UserService);
    for (const [pos, username] of ['a', 'b', 'c'].entries()) users.setData({ username }, pos);
    // Users close the gap: with "b" removed from slot 1, "c" moves from slot 2 to slot 1 and slot
    // 2 no longer exists.
    users.setData(null, 1);
    expect([0, 1, 2].map((pos) => users.getUsername(pos))).toEqual(['a', 'c', undefined]);

    const requests = TestBed.inject(RegistrationsRequestsService);
    requests.setActualPos(2);
    // Emptying here moves the current position back by one, from 2 to 1.
    requests.setData(null);
    expect(requests.getActualPos()).toBe(1);

    const teams = TestBed.inject(TeamService);
    teams.setData({ id: '5' } as TeamRecord, 1);
    // Teams keep the emptied slot, which then reports "-1" like the untouched slot 0; slot 2 was
    // never filled and gives undefined.
    teams.setData(null, 1);
    expect([teams.getTeamId(), teams.getTeamId(1), teams.getTeamId(2)]).toEqual(['-1', '-1', undefined]);
  });

  it('name a team as its club does only at home', () => {
    TestBed.inject(ClubsService).setClubId('1');
    const teams = TestBed.inject(TeamService);
    const names = { editableName: 'A', name: 'B', febName: 'C' };
    // The editable name needs both the flag and a team of the current club "1". Missing either
    // gives `febName`, and "B" is not chosen in any of the three cases.
    expect(teams.getCustomTeamName({ ...names, clubId: '1' }, true)).toBe('A');
    expect(teams.getCustomTeamName({ ...names, clubId: '1' })).toBe('C');
    expect(teams.getCustomTeamName({ ...names, clubId: '2' }, true)).toBe('C');
  });

  it('take the first season that covers this moment, its end excluded', () => {
    // The clock stands exactly where season 1 ends and season 2 starts. If the end counted as
    // covered, the first match would be season 1.
    vi.useFakeTimers({ now: new Date('2024-09-01T00:00:00Z') });
    const seasons = TestBed.inject(SeasonsService);
    const season = (id: string, start: string, end: string) => ({ id, start, end }) as SeasonRecord;
    seasons.setSeasons([
      season('1', '2023-09-01T00:00:00Z', '2024-09-01T00:00:00Z'),
      season('2', '2024-09-01T00:00:00Z', '2025-09-01T00:00:00Z'),
    ]);
    expect(seasons.getCurrentSeason()?.id).toBe('2');
    vi.useRealTimers();
  });
});

describe('the bus', () => {
  beforeEach(() => TestBed.configureTestingModule({}));

  it('reaches who listens now, in order, before it returns', () => {
    const app = TestBed.inject(AppService);
    const heard: string[] = [];
    // Nobody listens yet, so this event is lost: "first" appears once in the result, not twice.
    app.broadcast('logout', {});
    const first = app.subscribe('logout', () => heard.push('first'));
    app.subscribe('logout', () => heard.push('second'));
    app.broadcast('logout', {});
    first.unsubscribe();
    app.broadcast('logout', {});
    expect(heard).toEqual(['first', 'second', 'second']);
  });
});
